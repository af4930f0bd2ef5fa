/** Every text of the update dialogs that more than one of them shows. */
export const UPDATE_COPY = {
  howItWorks:
    "Tap Update. Dalvenora downloads the update, checks it, then opens Android's installer. Tap Install or Update when Android asks.",
  downloadingTitle: 'Downloading update',
  checkingTitle: 'Checking the file',
  checkingBody: 'Making sure the download is complete and undamaged.',
  openingTitle: 'Opening the installer',
  openingBody:
    'Android will ask you to confirm. Tap Install or Update. When Android finishes, tap Open to start the new version.',
  notFinishedTitle: 'The update did not finish',
  lastNotFinished: 'Your last update did not finish.',
  reasonsIntro: 'This usually happens for one of these reasons:',
  reasons: [
    'Android needs your permission to install updates from Dalvenora. Tap Allow installs, turn on "Allow from this source", come back here, then tap Try again.',
    "Play Protect or your phone's security scan may ask you to confirm before it installs. Tap Try again and confirm on that screen.",
    'Your phone may not have enough free storage. Free up some space, then tap Try again.',
  ],
  restartTitle: 'Close and reopen Dalvenora',
  restartBody:
    "Android's installer has not told Dalvenora whether the update was installed, so Dalvenora cannot open it again right now. Close Dalvenora completely (swipe it away from your recent apps), open it again, then try the update again. Or download it in your browser instead.",
  restartShort:
    'Close Dalvenora completely (swipe it away from your recent apps), open it again, then try again.',
  installerFailed:
    "We couldn't open Android's installer. Tap Try again, or download the update in your browser instead.",
  settingsFailed:
    "We couldn't open that settings screen. In your phone's Settings, open Apps, then Dalvenora, and allow it to install unknown apps.",
  browserFailed: "We couldn't open your browser. Please try again.",
  busy: 'An update is already downloading. Please wait for it to finish.',
} as const;

export function notFinishedBody(
  installedVersionName: string | null,
  releaseVersionName: string,
): string {
  return `This phone is still on version ${installedVersionName ?? 'the older build'}. Android did not install version ${releaseVersionName}.`;
}

export function browserHelpText(fileName: string): string {
  return `To download in your browser instead: first delete any older Dalvenora APK files from your Downloads folder. Then open the file named ${fileName} and tap Install.`;
}

export function browserOpenedText(fileName: string): string {
  return `The download opened in your browser. When it finishes, open ${fileName} and tap Install.`;
}
