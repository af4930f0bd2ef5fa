import { fireEvent, render, screen } from '@testing-library/react-native';

import { StoredPhoto } from '@/components/StoredPhoto';
import { uploadBookingPhoto } from '@/services/bookings/booking-photos.service';
import { forgetPickedFiles } from '@/services/media/picked-image';
import { uploadImages } from '@/services/media/uploads.service';
import { phoneFiles } from '@/tests/fakes/files';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const FILE = 'file:///cache/photo.jpg';
const LINK = 'http://service.test/photos/1.jpg';

const shown = () => screen.getByLabelText('Photo').props.source.uri;
const show = (id?: string, link = LINK) =>
  render(<StoredPhoto accessibilityLabel="Photo" id={id} link={link} />);

beforeEach(() => service.storeSession({ id: 'u1' }));
afterEach(forgetPickedFiles);

it('shows one’s own photo from the phone, and from its link once the file is gone', async () => {
  service.on('POST', '/api/v1/uploads', { data: [{ url: '/photos/1.jpg' }] });
  await uploadImages([FILE], 'review');
  show();
  expect(shown()).toBe(FILE);
  fireEvent(screen.getByLabelText('Photo'), 'error');
  expect(shown()).toBe(LINK);
});

it('knows it under a new link too, and leaves nothing of it to the next person', async () => {
  service.on('POST', '/api/v1/uploads/booking-photo', { data: { id: 'p1', storageUrl: LINK } });
  await uploadBookingPhoto({ uri: FILE, bookingId: 'b1', photoType: 'after' });
  show('p1', `${LINK}?signature=2`);
  expect(shown()).toBe(FILE);
  screen.unmount();
  phoneFiles.set(FILE, new Uint8Array(1));
  forgetPickedFiles();
  expect(phoneFiles.has(FILE)).toBe(false);
  show('p1');
  expect(shown()).toBe(LINK);
});
