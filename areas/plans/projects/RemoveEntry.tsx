import { useProjectPress } from '@/areas/plans/projects/useProjectPress';
import { ConfirmModal } from '@/components/ConfirmModal';
import { deleteMilestone, deleteSelection } from '@/services/projects/projects.service';

export type DoomedEntry = { kind: 'milestone' | 'choice'; id: string; label: string };

const WORDS = {
  milestone: {
    title: 'Remove pending milestone?',
    confirm: 'Remove milestone',
    removed: 'Pending milestone removed.',
    remove: deleteMilestone,
  },
  choice: {
    title: 'Remove planning choice?',
    confirm: 'Remove choice',
    removed: 'Choice removed.',
    remove: deleteSelection,
  },
};

type RemoveEntryProps = { projectId: string; entry: DoomedEntry; onClose: () => void };

/** Asks before a milestone or a choice goes. After a failure the question stays, to say yes again or no. */
export function RemoveEntry({ projectId, entry, onClose }: RemoveEntryProps) {
  const { kind, id, label } = entry;
  const { title, confirm, removed, remove } = WORDS[kind];
  const isOther = (one: { id: string }) => one.id !== id;
  const { isBusy, press } = useProjectPress(projectId, {
    what: `remove ${id}`,
    send: () => remove(projectId, id),
    change: (project) => ({
      ...project,
      milestones: project.milestones.filter(isOther),
      selections: project.selections.filter(isOther),
    }),
    done: removed,
    onDone: onClose,
    failed: 'Could not remove the planning item.',
  });
  return (
    <ConfirmModal
      confirmLabel={confirm}
      destructive
      loading={isBusy}
      message={`Remove “${label}” from this planning record? This cannot be restored and does not cancel any booking or payment.`}
      onCancel={onClose}
      onConfirm={() => press()}
      title={title}
      visible
    />
  );
}
