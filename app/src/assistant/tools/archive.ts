import { z } from 'zod'
import { deleteOwnedGear, restoreOwnedGear } from '@/core/owned-gear'
import { archiveProject } from '@/core/projects'
import { updateRecord } from '@/core/records'
import { updateSubrental } from '@/core/rental'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import type { Project } from '@/types'
import { createRemovals } from '../account/removals'
import { MissingRecord, ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { type KindName, kinds, need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'
import { type Removable, removables } from '../records/removables'

type Removals = ReturnType<typeof createRemovals>
type Status = Pick<RentalTransaction, 'status'>

/** Archived is one status of many: it comes back with the one that it had. */
async function putSubrental(id: string, restore: boolean, removals: Removals) {
  const { status } = need('subrental', id) as RentalTransaction
  if (restore === (status !== 'archived')) return
  if (restore) {
    const before = (await removals.find('subrental', id)) as Status | undefined
    updateSubrental(id, { status: before?.status ?? 'draft' })
    return
  }
  if (status === 'accepted' || status === 'confirmed' || status === 'active')
    throw new ToolError(
      'REFUSED',
      'This gear is out, or promised to somebody. The user has to end that first.',
    )
  await removals.keep('subrental', id, { status } satisfies Status)
  updateSubrental(id, { status: 'archived' })
}

/** What these have in place of being deleted: people find them again, and take them back. */
const put = {
  project: (id: string, restore: boolean) => archiveProject(id, !restore),
  ownedGear: (id: string, restore: boolean) =>
    void (restore ? restoreOwnedGear([id]) : deleteOwnedGear([id])),
  timesheet: (id: string, restore: boolean) =>
    void updateRecord(timesheetProjects, id, { deleted: !restore }),
  subrental: putSubrental,
}

const isArchivable = (kind: string): kind is keyof typeof put => kind in put

function describeBefore(kind: keyof typeof put, id: string): Record<string, unknown> {
  const record = need(kind, id)
  const { name, archived = false } = record as Project
  return kind === 'project' ? { name, archived } : describeRecord(kinds[kind].records, record)
}

/** Takes out what has no trash, or puts it back, and answers what it was. */
async function putRemovable(
  kind: keyof typeof removables,
  place: Removable,
  restore: boolean,
  removals: Removals,
) {
  const there = place.read()
  const content = there ?? ((await removals.find(kind, place.key)) as object | undefined)
  if (!content) {
    const [changedKind, changedId] = place.about
    const message = `There is no such ${kind}, and none was removed.`
    throw new MissingRecord(kinds[changedKind].records.key, changedId, message)
  }
  if (there && !restore) {
    await removals.keep(kind, place.key, there)
    await place.remove()
  }
  if (!there && restore) {
    place.put(content)
    if (!place.read()) throw new ToolError('REFUSED', 'Its place is gone by now. Write it anew.')
  }
  return place.describe(content)
}

export default defineTool({
  title: 'Archive, or take back from there',
  description:
    'Archives a project or a sub-rental, puts own gear or a timesheet into the trash, deletes the draft of a quote or a call sheet, or takes a row off a gear list. With "restore" it comes back, for 90 days.',
  input: z.strictObject({
    kind: z.enum(['project', 'ownedGear', 'subrental', 'timesheet', 'quote', 'gearRow', 'callSheet']),
    id: z.string(),
    projectId: z.string().optional().describe('For a gearRow or a callSheet: its project'),
    restore: z.boolean().optional(),
  }),
  output: z.object({
    kind: z.string(),
    id: z.string(),
    archived: z.boolean(),
    before: z.looseObject({}).describe('What stood there'),
  }),
  writes: true,
  isDestructive: true,
  isIdempotent: true,
  run: ({ kind, id, projectId, restore = false }, { client, key, account, about }) =>
    account.write(async () => {
      const answer = { kind, id, archived: !restore }
      const removalsOf = (changed: KindName) => createRemovals(client, key.uid, kinds[changed].records)
      const tool = restore ? 'restore' : 'archive'
      if (isArchivable(kind)) {
        const before = describeBefore(kind, id)
        about(kind, id, tool)
        await put[kind](id, restore, removalsOf(kind))
        return { ...answer, before }
      }
      const place = removables[kind](id, projectId)
      const [changedKind, changedId, changedBy = tool] = place.about
      about(changedKind, changedId, changedBy)
      return { ...answer, before: await putRemovable(kind, place, restore, removalsOf(changedKind)) }
    }),
})
