// The quick checks for daily work: types, lint, unit and screen tests.
import { QUICK_CHECKS } from './lib/checks.mjs';
import { installPackages } from './lib/setup.mjs';
import { report, runGroups } from './lib/steps.mjs';

installPackages();
report(await runGroups([QUICK_CHECKS]), QUICK_CHECKS.length);
