// Stands before the page's own script: the phone that holds the page gives it the door to native.
if (window.parent !== window) window.parent.phoneDoor?.(window);
