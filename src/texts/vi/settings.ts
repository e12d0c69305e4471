/**
 * Holds the Vietnamese texts for choosing how transactions are confirmed and for the settings
 * password. Many are HTML, so a plain "&" is written "&amp;", as in "au.note9". The spaces that
 * begin "au.note4" and "au.note5" count: tables.test.ts compares outer spaces, placeholders, tags
 * and ids with the English. "au.verifyNotePhone" is exempt from the comparison of tags only. A
 * placeholder may occur twice, as "{0}" does in "au.note12", since the test compares the set of
 * them. index.ts spreads this object last, so a key repeated here would replace the earlier text
 * without an error.
 */
export const settings = {
  "au.amount": "Nhập số tiền",
  "au.amountFalse": "Trường số tiền phải là số.",
  "au.amountNull": "Trường số tiền phải lớn hơn 0",
  "au.authenDevice": "Quý khách đã chọn hình thức xác thực giao dịch mặc định của hệ thống Moravo.",
  "au.authenEmail": "Quý khách đã chọn hình thức xác thực giao dịch qua Email.",
  "au.authenSMS": "Quý khách đã chọn hình thức xác thực giao dịch qua SMS.",
  "au.config": "Cấu hình xác thực giao dịch",
  "au.default": "mặc định",
  "au.device": "Thiết bị",
  "au.email": "Xác thực giao dịch qua Email",
  "au.emailAddress": "Địa chỉ email",
  "au.emailVerify": "Xác minh qua Email",
  "au.notChangeAuthen": "Quý khách chưa thay đổi hình thức xác thực giao dịch.",
  "au.note1": "Quý khách có chắc chắn muốn nâng cấp mức độ bảo mật bằng cách xác thực giao dịch qua <strong>{0}</strong> ?",
  "au.note2":
    "Quý khách có chắc chắn muốn thay đổi hình thức xác minh giao dịch qua <strong>{0}</strong> (hình thức kém bảo mật hơn hình thức SMS) ?",
  "au.note3": "Quý khách có chắc chắn muốn áp dụng hình thức xác minh giao dịch qua <strong>{0}</strong>?",
  "au.note4": " với tất cả số tiền thanh toán",
  "au.note5": " với số tiền lớn hơn hoặc bằng {0} đ.",
  "au.note6":
    "<p>Quý khách có chắc chắn muốn thay đổi hình thức xác minh giao dịch qua <strong>{0}</strong> thay cho hình thức xác thực giao dịch <strong>{1}</strong> (đang sử dụng) ?</p>",
  "au.note7":
    "Quý khách có chắc chắn muốn thay đổi hình thức xác minh giao dịch qua <strong>{0}</strong> (hình thức kém bảo mật hơn hình thức SMS) ?",
  "au.note8":
    "Quý khách có chắc chắn muốn thay đổi hình thức xác thực giao dịch về <strong>mặc định</strong> thay cho hình thức xác thực giao dịch <strong>{0}</strong> (đang sử dụng) ?",
  "au.note9":
    "Với hạn mức giao dịch lớn hơn <strong>{0}</strong> đ hệ thống sẽ gửi mã xác thực (OTP) về thiết bị &amp; {1}, Quý khách cần nhập đúng mã xác thực này để tiếp tục giao dịch.",
  "au.note10":
    "Lưu ý: Hệ thống sẽ gửi một mã xác nhận (OTP) gồm 6 ký tự tới {0}: <strong>{1}</strong> để xác nhận yêu cầu thay đổi hình thức xác thực giao dịch của Quý khách.",
  "au.note11": "Lựa chọn hình thức xác minh {0}",
  "au.note12":
    "Hệ thống gửi mã xác thực (OTP) qua {0} riêng của Quý khách, nên chỉ Quý khách mới có thể xác nhận giao dịch.<br>Quý khách vui lòng không để người khác truy cập {0} của mình.",
  "au.notSelectAuthen": "Quý khách chưa chọn hình thức xác thực giao dịch",
  "au.phone": "Xác thực giao dịch qua",
  "au.phoneNote": "Mã xác thực (OTP) được gửi qua tin nhắn SMS",
  "au.phoneNumber": "Số điện thoại",
  "au.phoneVerify": "Xác minh qua số điện thoại",
  "au.popup.checkAmount": "Moravo yêu cầu bắt buộc xác thực SMS OTP với các giao dịch từ {0} đ trở lên",
  "au.rule1": "Moravo chỉ cho phép Quý khách đăng nhập và thực hiện giao dịch trên một thiết bị tại một thời điểm.",
  "au.rule2":
    "Với giá trị giao dịch lớn hơn {0}, Moravo hỗ trợ quý khách nâng cao mức độ bảo mật bằng cách yêu cầu nhập mã xác thực một lần (OTP) gửi qua tin nhắn SMS. Quý khách có thể chọn cấu hình lại theo ý muốn.",
  "au.rule3": "Quý khách tuyệt đối không cung cấp mã xác thực (OTP) cho bất kỳ ai.",
  "au.select": "Lựa chọn hình thức xác thực",
  "au.selectAmount":
    'Chọn số tiền áp dụng mã xác thực OTP  <img id="authenTransPage_note" class="text-icon" src="ic/ic_ask.svg" alt="">',
  "au.title": "Hình thức xác thực giao dịch",
  "au.verifyEmail": "Xác thực qua Email",
  "au.verifyNoteEmail":
    '<div class="LongPopUpContent"><p><strong>Ưu điểm: </strong></p><p>Quý khách nhận được mã xác thực (OTP) ở bất cứ nơi nào có kết nối internet, kể cả ở nước ngoài.</p><hr class="blue"><p><strong>Nhược điểm: </strong></p><p>Mức độ bảo mật kém hơn hình thức SMS, vì người khác có thể truy cập hộp thư của Quý khách.</p><hr class="grey"><p><em>Quý khách có thể thay đổi email xác thực tại mục Cài đặt, Thông tin cá nhân.</em></p></div>',
  "au.verifyNotePhone":
    '<div class="LongPopUpContent"><p><strong>Ưu điểm: </strong></p><p>Mã xác thực (OTP) được gửi tới đúng số điện thoại mà Quý khách đang giữ, nên có mức độ bảo mật cao nhất.</p><p><strong>Nhược điểm: </strong></p><p>Quý khách cần có sóng di động và có thể không nhận được tin nhắn khi ở nước ngoài.</p></div>',
  "au.verifyPhone": "Xác thực qua số điện thoại",

  "ps.changeSuccessPass": "Mật khẩu cài đặt đã được thay đổi thành công",
  "ps.importPassSet": "Nhập mật khẩu cài đặt",
  "ps.passConfirm": "Nhập lại mật khẩu mới",
  "ps.passConfirm_setting": "Nhập lại mật khẩu cài đặt",
  "ps.passFail": "Mật khẩu không chính xác",
  "ps.passNew": "Nhập mật khẩu mới",
  "ps.passOld": "Nhập mật khẩu cũ",
};
