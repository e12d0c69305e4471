// Stands in for the phone's own door: the phone is in another page here.
if (!window.NativeDoor) {
  const channel = new BroadcastChannel("native");
  channel.onmessage = ({ data }) => window.PageDoor?.receive(data);
  window.NativeDoor = { postMessage: (text) => channel.postMessage(text) };
}
