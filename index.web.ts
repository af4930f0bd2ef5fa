// The browser build starts here, the phone's in index.ts.
//
// A library throws an error at every start. While the bundle itself is still running, developer tools then read it all a
// second time for the error's place: half of the time until the first screen in the tests, which always have them open.
// eslint-disable-next-line @typescript-eslint/no-require-imports
queueMicrotask(() => require('./start-in-browser'));
