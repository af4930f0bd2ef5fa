import type { Project } from '@/services/projects/projects.types';

import { SEEDED_ACCOUNTS } from './accounts';
import { idOf } from './ids';
import { manilaDay } from './manila';
import { notFound } from './routes';
import type { Account, World } from './world';

export interface ProjectRecord extends Project {
  /** Where each planning image is kept, by its id. */
  files: Record<string, string>;
}

export const projectsOf = (world: World, { id }: Account): ProjectRecord[] =>
  world.projects.filter(({ customerId }) => customerId === id);

/** The project that holds such an entry, with all entries of its kind. */
export function listWith<Kind extends 'milestones' | 'selections' | 'documents'>(
  world: World,
  account: Account,
  kind: Kind,
  entryId: string | undefined,
): { project: ProjectRecord; entries: ProjectRecord[Kind] } {
  const project = projectsOf(world, account).find((one) =>
    one[kind].some(({ id }) => id === entryId),
  );
  if (!project) throw notFound('Item');
  return { project, entries: project[kind] };
}

/** One project under way with something of everything, and one that has only begun. */
export function seedProjects(): ProjectRecord[] {
  const customerId = SEEDED_ACCOUNTS.customer.id;
  const plan = idOf('project image', 'plan');
  return [
    {
      id: idOf('project', 'kitchen'),
      customerId,
      title: 'New kitchen',
      description: 'Move the sink to the window side, new cabinets, and more sockets.',
      address: 'Unit 4B, Sampaguita Residences',
      city: 'Cebu City',
      estimatedTotal: 25_000_000,
      status: 'active',
      milestones: [
        {
          id: idOf('milestone', 'old cabinets'),
          title: 'Take out the old cabinets',
          amount: 1_200_000,
          targetDate: manilaDay(-9),
          status: 'completed',
        },
        {
          id: idOf('milestone', 'pipes'),
          title: 'Move the pipes and the sockets',
          description: 'Plumber first, then the electrician. The tiles wait for both.',
          amount: 4_500_000,
          targetDate: manilaDay(5),
          status: 'in_progress',
        },
        { id: idOf('milestone', 'paint'), title: 'Paint the walls', status: 'pending' },
      ],
      selections: [
        {
          id: idOf('choice', 'countertop'),
          category: 'Countertop',
          label: 'Material',
          value: 'Granite',
          detail: 'black, 2 cm',
        },
        {
          id: idOf('choice', 'walls'),
          category: 'Walls',
          label: 'Paint',
          value: 'Warm white',
        },
      ],
      documents: [{ id: plan, label: 'Floor plan with the new sink', docType: 'blueprint' }],
      files: { [plan]: '/api/v1/pictures/kitchen-plan' },
    },
    {
      id: idOf('project', 'fence'),
      customerId,
      title: 'Fence around the garden',
      status: 'planning',
      milestones: [],
      selections: [],
      documents: [],
      files: {},
    },
  ];
}
