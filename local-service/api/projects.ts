import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { readForm } from '../multipart';
import { listWith, projectsOf } from '../projects';
import { type Call, notFound, Refusal, removeFrom, type Routes } from '../routes';
import { filesOf, keepFile } from './media/media';

const centavos = z.number().int().min(0).max(2_000_000_000);

const ProjectBody = z.object({
  title: z.string().min(1).max(160),
  description: z.string().max(4000).optional(),
  address: z.string().max(500).nullish(),
  city: z.string().max(100).nullish(),
  estimatedTotal: centavos.nullish(),
});

const MilestoneBody = z.object({
  title: z.string().min(1).max(160),
  description: z.string().max(2000).optional(),
  amount: centavos.nullish(),
  targetDate: z.iso.date().nullish(),
});

const SelectionBody = z.object({
  category: z.string().min(1).max(80),
  label: z.string().min(1).max(120),
  value: z.string().min(1).max(200),
  detail: z.string().max(200).nullish(),
});

const DocumentBody = z.object({
  label: z.string().min(1).max(160),
  docType: z.enum(['blueprint', 'permit', 'contract', 'photo', 'other']),
});

const ownProjects = (call: Call) => projectsOf(call.world, call.account());

function projectOf(call: Call) {
  const project = ownProjects(call).find(({ id }) => id === call.params.id);
  if (!project) throw notFound('Project');
  return project;
}

const listOf = <Kind extends 'milestones' | 'selections' | 'documents'>(call: Call, kind: Kind) =>
  listWith(call.world, call.account(), kind, call.params.id);

function change(call: Call, entries: { id: string }[], body: z.ZodType<object>) {
  const entry = entries.find(({ id }) => id === call.params.id);
  return { data: Object.assign(entry ?? {}, call.read(body)) };
}

function add<Entry extends { id: string }>(entries: Entry[], given: Omit<Entry, 'id'>) {
  const stored = { id: randomUUID(), ...given } as Entry;
  entries.push(stored);
  return { status: 201, data: stored };
}

/** Plans for bigger work. */
export const projectRoutes: Routes = {
  'GET /projects': (call) => {
    const { status } = call.query;
    const found = ownProjects(call).filter((project) => !status || project.status === status);
    return {
      data: found.map(
        ({ milestones: _, selections: __, documents: ___, files: ____, ...shown }) => shown,
      ),
    };
  },

  'POST /projects': (call) => {
    const empty = { milestones: [], selections: [], documents: [], files: {} };
    const customerId = call.account().id;
    const body = call.read(ProjectBody);
    return add(call.world.projects, { ...body, ...empty, customerId, status: 'planning' });
  },

  'GET /projects/:id': (call) => {
    const { files: _, ...project } = projectOf(call);
    return { data: project };
  },

  'PATCH /projects/:id': (call) => change(call, ownProjects(call), ProjectBody),

  'POST /projects/:id/milestones': (call) =>
    add(projectOf(call).milestones, { ...call.read(MilestoneBody), status: 'pending' }),

  'PATCH /projects/milestones/:id': (call) => {
    const status = z.enum(['pending', 'in_progress', 'completed']);
    const body = MilestoneBody.extend({ status }).partial();
    return change(call, listOf(call, 'milestones').entries, body);
  },

  'DELETE /projects/milestones/:id': (call) =>
    removeFrom(listOf(call, 'milestones').entries, call.params.id, 'Milestone'),

  'POST /projects/:id/selections': (call) =>
    add(projectOf(call).selections, call.read(SelectionBody)),

  'PATCH /projects/selections/:id': (call) =>
    change(call, listOf(call, 'selections').entries, SelectionBody),

  'DELETE /projects/selections/:id': (call) =>
    removeFrom(listOf(call, 'selections').entries, call.params.id, 'Choice'),

  'POST /projects/:id/documents/upload': (call) => {
    const project = projectOf(call);
    const [file] = filesOf(call, 'file', ['image/jpeg', 'image/png', 'image/webp']);
    const texts = readForm(call.body, call.headers['content-type'])
      .filter(({ fileName }) => fileName === null)
      .map(({ name, bytes }) => [name, bytes.toString('utf8')]);
    const body = DocumentBody.safeParse(Object.fromEntries(texts));
    if (!file || !body.success)
      throw new Refusal(400, 'invalid_document', 'Name the image and say what it is.');
    const answer = add(project.documents, body.data);
    project.files[answer.data.id] = keepFile(call, file);
    return answer;
  },

  'GET /projects/documents/:id/access': (call) => {
    const { project } = listOf(call, 'documents');
    return { data: { url: project.files[call.params.id ?? ''] } };
  },
};
