import {
  REQUEST_BUDGET_HELPER,
  REQUEST_BUDGET_TITLE,
  REQUEST_DESCRIBE_HELPER,
  REQUEST_DESCRIBE_TITLE,
  REQUEST_PHOTOS_HELPER,
  REQUEST_PHOTOS_TITLE,
  REQUEST_QUESTIONS_TITLE,
  REQUEST_VIDEO_HELPER,
  REQUEST_VIDEO_TITLE,
  REQUEST_VOICE_HELPER,
  REQUEST_VOICE_TITLE,
  REQUEST_WHEN_HELPER,
  REQUEST_WHEN_TITLE,
  REQUEST_WHERE_HELPER,
  REQUEST_WHERE_TITLE,
} from '@/areas/requests/request-copy';
import {
  Calendar,
  Camera,
  ListChecks,
  MapPin,
  Mic,
  PencilLine,
  PhilippinePeso,
  Video,
  type IconComponent,
} from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';

export type StepId =
  'describe' | 'photo' | 'video' | 'voice' | 'questions' | 'when' | 'budget' | 'where';

type StepLook = { title: string; line?: string; icon: IconComponent; fill: string; ink: string };

const SOFT = { fill: obColors.soft, ink: obColors.action };
const OAT = { fill: obColors.oat, ink: obColors.oatInk };
const SAGE = { fill: obColors.sage, ink: obColors.sageInk };

export const STEPS: Readonly<Record<StepId, StepLook>> = {
  describe: {
    title: REQUEST_DESCRIBE_TITLE,
    line: REQUEST_DESCRIBE_HELPER,
    icon: PencilLine,
    ...SOFT,
  },
  photo: { title: REQUEST_PHOTOS_TITLE, line: REQUEST_PHOTOS_HELPER, icon: Camera, ...OAT },
  video: { title: REQUEST_VIDEO_TITLE, line: REQUEST_VIDEO_HELPER, icon: Video, ...SAGE },
  voice: { title: REQUEST_VOICE_TITLE, line: REQUEST_VOICE_HELPER, icon: Mic, ...SAGE },
  questions: { title: REQUEST_QUESTIONS_TITLE, icon: ListChecks, ...SOFT },
  when: { title: REQUEST_WHEN_TITLE, line: REQUEST_WHEN_HELPER, icon: Calendar, ...OAT },
  budget: {
    title: REQUEST_BUDGET_TITLE,
    line: REQUEST_BUDGET_HELPER,
    icon: PhilippinePeso,
    ...SAGE,
  },
  where: { title: REQUEST_WHERE_TITLE, line: REQUEST_WHERE_HELPER, icon: MapPin, ...SOFT },
};
