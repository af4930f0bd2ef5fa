import { Camera, FileText, IdCard, MapPin, Phone, type IconComponent } from '@/components/icons';

export const PROVIDER_APPLICATION_ENTRY_WORDS = {
  title: 'Apply as a Service Provider',
  whyJoin: 'Why join',
  preparation: 'You will need',
  closedCheckout: 'Card, GCash, Maya and QR Ph payments paused.',
  prepareWhileClosed: 'You can apply and set up your profile now.',
  bookDuringReview: 'You can still book services while we review it.',
  free: 'Free.',
  reassurance: '6 short steps. You can save and finish later.',
  start: 'Start application',
  leave: 'Not now',
} as const;

export const PREPARATION: readonly { title: string; icon: IconComponent }[] = [
  { title: 'A valid government ID (front and back)', icon: IdCard },
  { title: 'A selfie', icon: Camera },
  { title: 'One reference who agreed to be contacted', icon: Phone },
  { title: 'Your work location', icon: MapPin },
  { title: 'NBI and police clearance: optional, add now or later', icon: FileText },
];
