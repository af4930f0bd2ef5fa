import { useRouter } from 'expo-router';

import { providerChatRoute } from '@/areas/chat/chat-routes';
import { DoneBy } from '@/areas/jobs/job/DoneBy';
import { canMove, isAtTheAddress, isOnTheRoad, isStillToTravel } from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import type { JobSheet } from '@/areas/jobs/job/useJobSheets';
import { checklistWords } from '@/areas/jobs/work-record-words';
import {
  Camera,
  CheckCircle2,
  ClipboardList,
  Clock,
  House,
  type IconComponent,
  MessageSquare,
  Navigation,
  PauseCircle,
  Star,
} from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { NamedBox } from '@/components/NamedBox';
import { buildRoute, Routes } from '@/constants/routes';
import { isBeforeArrival, isWorkDoneStatus } from '@/services/bookings/booking-status';

type Row = {
  title: string;
  icon: IconComponent;
  isShown: boolean;
  subtitle?: string;
  value?: string;
  onPress?: () => void;
};

type JobActionRowsProps = { page: JobPage; open: (sheet: JobSheet) => void };

/** What else can be done about the job now. */
export function JobActionRows({ page, open }: JobActionRowsProps) {
  const router = useRouter();
  const { job, quotes, review, destination } = page;
  const { id, status } = job;
  const go = (route: string) => () => router.push(buildRoute(route, { id }));
  const canRate = isWorkDoneStatus(status);

  const rows: Row[] = [
    {
      title: 'Directions',
      icon: Navigation,
      isShown: isStillToTravel(status) && destination.links !== null,
      onPress: go(Routes.PROVIDER.JOB_NAVIGATE),
    },
    {
      title: 'Message the customer',
      icon: MessageSquare,
      isShown: isOnTheRoad(status) || quotes.some(({ conversationId }) => conversationId),
      onPress: () => router.push(providerChatRoute(id)),
    },
    {
      title: 'Confirm you can do it',
      subtitle: 'Let the customer know you are set for this job',
      icon: CheckCircle2,
      isShown: status === 'paid' && !job.providerConfirmedAt,
      onPress: go(Routes.PROVIDER.JOB_CONFIRM),
    },
    {
      title: 'Propose new time',
      subtitle: 'Reschedule without cancelling',
      icon: Clock,
      isShown: canMove(status),
      onPress: go(Routes.PROVIDER.JOB_CONFIRM),
    },
    {
      title: "I can't finish",
      subtitle: 'Pause job for support review',
      icon: PauseCircle,
      isShown: isAtTheAddress(status),
      onPress: go(Routes.PROVIDER.JOB_CONFIRM),
    },
    {
      title: 'Customer not home?',
      icon: House,
      isShown: status === 'provider_arrived',
      onPress: () => open('notHome'),
    },
    {
      title: 'Checklist',
      value: checklistWords(page.workRecord.data?.checklist),
      icon: ClipboardList,
      isShown: isAtTheAddress(status),
      onPress: go(Routes.PROVIDER.JOB_CHECKLIST),
    },
    {
      title: 'Photos',
      icon: Camera,
      isShown: isAtTheAddress(status),
      onPress: go(Routes.PROVIDER.JOB_PHOTOS),
    },
    {
      title: 'Customer rated',
      subtitle: `${review?.rating} out of 5 stars`,
      icon: Star,
      isShown: canRate && review !== null,
    },
    {
      title: 'Rate customer',
      subtitle: 'Share how this job went with the customer',
      icon: Star,
      isShown: canRate && review === null,
      onPress: () => open('rate'),
    },
  ];
  const shown = rows.filter(({ isShown }) => isShown);
  const hasTeamRow = isBeforeArrival(status);
  if (shown.length === 0 && !hasTeamRow) return null;
  return (
    <NamedBox accessibilityLabel="More for this job">
      {shown.map(({ title, subtitle, value, icon, onPress }, index) => (
        <ListRow
          key={title}
          appearance="original-blue"
          icon={icon}
          onPress={onPress}
          separator={hasTeamRow || index < shown.length - 1}
          subtitle={subtitle}
          title={title}
          value={value}
          wrapValue
        />
      ))}
      {hasTeamRow ? <DoneBy page={page} /> : null}
    </NamedBox>
  );
}
