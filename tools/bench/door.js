// Connects the app's page with the stand-in phone, which is in another page here
if (!window.NativeDoor) {
  const channel = new BroadcastChannel("native");
  channel.onmessage = ({ data }) => window.PageDoor?.receive(data);
  window.NativeDoor = { postMessage: (text) => channel.postMessage(text) };
}
