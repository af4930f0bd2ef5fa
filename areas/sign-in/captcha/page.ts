export const CAPTCHA_ORIGIN = 'https://challenges.cloudflare.com';

const SCRIPT_TIMEOUT_MS = 15_000;

const escapeAttribute = (text: string) =>
  text.replace(/&/g, '&amp;').replace(/"/g, '&quot;').replace(/</g, '&lt;').replace(/>/g, '&gt;');

/** The page of the human check. It settles once: the first token or failure wins. */
export function buildHtml(siteKey: string): string {
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
<style>
html, body { margin: 0; height: 100%; background: transparent; font-family: system-ui, sans-serif; }
body { display: flex; align-items: center; justify-content: center; }
</style>
</head>
<body>
<div class="cf-turnstile" data-sitekey="${escapeAttribute(siteKey)}" data-callback="checkPassed" data-error-callback="checkFailed" data-expired-callback="checkFailed" data-theme="light"></div>
<script>
(function () {
  var settled = false;
  var script = document.createElement('script');
  var timer = setTimeout(fail, ${SCRIPT_TIMEOUT_MS});
  function tell(message) { window.ReactNativeWebView.postMessage(JSON.stringify(message)); }
  function fail() {
    if (settled) return;
    settled = true;
    clearTimeout(timer);
    script.remove();
    tell({ type: 'error' });
  }
  window.checkFailed = fail;
  window.checkPassed = function (token) {
    if (settled || typeof token !== 'string' || !token) return;
    settled = true;
    tell({ type: 'token', token: token });
  };
  script.async = true;
  script.onerror = fail;
  script.onload = function () {
    clearTimeout(timer);
    if (!window.turnstile || typeof window.turnstile.render !== 'function') fail();
  };
  script.src = '${CAPTCHA_ORIGIN}/turnstile/v0/api.js';
  document.body.appendChild(script);
})();
</script>
</body>
</html>`;
}
