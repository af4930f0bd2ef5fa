import { drawPicture } from '../../pictures';
import type { Routes } from '../../routes';

export const pictureRoutes: Routes = {
  'GET /pictures/:name': ({ params }) => ({
    file: { bytes: drawPicture(params.name ?? ''), type: 'image/png' },
  }),
};
