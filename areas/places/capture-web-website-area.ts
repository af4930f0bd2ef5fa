// Visitors of the public website arrive in the browser build only.
export {};
