import type { settings as vietnamese } from "../vi/settings.ts";

export const settings: Record<keyof typeof vietnamese, string> = {
  "au.amount": "Enter the amount",
  "au.amountFalse": "The amount must be a number.",
  "au.amountNull": "The amount must be greater than 0",
  "au.authenDevice": "You have chosen the default authentication method of the Moravo system.",
  "au.authenEmail": "You have chosen to authenticate transactions by email.",
  "au.authenSMS": "You have chosen to authenticate transactions by SMS.",
  "au.config": "Transaction authentication settings",
  "au.default": "default",
  "au.device": "Device",
  "au.email": "Authenticate transactions by email",
  "au.emailAddress": "Email address",
  "au.emailVerify": "Verification by email",
  "au.notChangeAuthen": "You have not changed the authentication method.",
  "au.note1": "Are you sure you want to upgrade the security level by validating transactions via <strong> {0} </strong>?",
  "au.note2":
    "Are you sure you want to change the transaction verification form via <strong> {0} </strong> (less secure than SMS)?",
  "au.note3": "Are you sure you want to apply transaction verification via <strong> {0} </strong>?",
  "au.note4": " with all payment amounts",
  "au.note5": " in an amount greater than or equal to {0} d.",
  "au.note6":
    "<p>Are you sure you want to change the transaction verification form via <strong> {0} </strong> instead of the transaction verification form <strong> {1} </strong> (in use)?</p>",
  "au.note7":
    "Are you sure you want to change the transaction verification form via <strong> {0} </strong> (less secure than SMS)?",
  "au.note8":
    "Are you sure you want to change the transaction authentication form to <strong> default </strong> instead of transaction authentication form <strong> {0} </strong> (in use)?",
  "au.note9":
    "With a transaction limit greater than <strong> {0} </strong> d the system will send an authentication code (OTP) to the device {1}, you need to enter the correct authentication code to continue trading.",
  "au.note10":
    "Note: The system will send a 6-digit verification code (OTP) to {0}: <strong> {1} </strong> to confirm the request to change the verification form actual transactions of customers.",
  "au.note11": "Select verification form {0}",
  "au.note12":
    "The system sends the authentication code (OTP) through your own {0}, so only you can confirm a transaction.<br>Please do not let anyone else use your {0}.",
  "au.notSelectAuthen": "You have not selected an authentication method",
  "au.phone": "Authenticate transactions by",
  "au.phoneNote": "The authentication code (OTP) is sent by SMS",
  "au.phoneNumber": "Phone number",
  "au.phoneVerify": "Verification by phone number",
  "au.popup.checkAmount": "Pennivo requires mandatory verification of SMS OTP with transactions from {0} d and above",
  "au.rule1": "Moravo lets you log in and make transactions on only one device at a time.",
  "au.rule2":
    "With a transaction value greater than {0}, Moravo supports you to improve the security level by requiring one-time verification code (OTP) send via SMS. You can choose reconfigure as you like.",
  "au.rule3": "Never give your authentication code (OTP) to anyone.",
  "au.select": "Select an authentication method",
  "au.selectAmount":
    'Select the amount to which OTP authentication code will be applied:  <img id="authenTransPage_note" class="text-icon" src="ic/ic_ask.svg" alt="">',
  "au.title": "Transaction authentication method",
  "au.verifyEmail": "Authentication by email",
  "au.verifyNoteEmail":
    '<div class="LongPopUpContent"><p><strong>Pros: </strong></p><p>You receive the authentication code (OTP) wherever you have an internet connection, also abroad.</p><hr class="blue"><p><strong>Cons: </strong></p><p>Less secure than SMS, since someone else may have access to your mailbox.</p><hr class="gray"><p><em>You can change your verification email under Settings, Personal information.</em></p></div>',
  "au.verifyNotePhone":
    '<div class="LongPopUpContent"><hr class="blue"><p><strong>Advantages: </strong></p><p>The authentication code (OTP) is sent to the phone number that you hold, so this is the most secure method.</p><p><strong>Cons: </strong></p><p>You need a mobile signal, and messages may not reach you abroad.</p></div>',
  "au.verifyPhone": "Authentication by phone number",

  "ps.changeSuccessPass": "Your settings password has been changed",
  "ps.importPassSet": "Enter the settings password",
  "ps.passConfirm": "Enter the new password again",
  "ps.passConfirm_setting": "Enter the settings password again",
  "ps.passFail": "The password is not correct",
  "ps.passNew": "Enter the new password",
  "ps.passOld": "Enter the old password",
};
