// Builds the browser version of the app. The service's address isn't known yet: serve-web puts it in.
import { exportProject, SERVICE_PLACEHOLDER } from './expo-export.mjs';

export { SERVICE_PLACEHOLDER };

export const buildWeb = ({ out, routes = 'app', quiet = true }) =>
  exportProject({ platform: 'web', out, quiet, settings: { APP_ROUTES: routes } });
