// Everything that must hold before a change lands, from a fresh clone on.
import { rmSync } from 'node:fs';

import { BROWSER_TESTS, BUILDS, QUICK_CHECKS } from './lib/checks.mjs';
import { installChromium, installPackages } from './lib/setup.mjs';
import { report, runGroups } from './lib/steps.mjs';

installPackages();
installChromium();
rmSync('dist', { recursive: true, force: true });

const groups = [QUICK_CHECKS, BUILDS, BROWSER_TESTS];
report(await runGroups(groups), groups.flat().length);
