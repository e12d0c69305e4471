// Runs before the page's own script: asks the stand-in phone around the page for its door to native.
if (window.parent !== window) window.parent.phoneDoor?.(window);
