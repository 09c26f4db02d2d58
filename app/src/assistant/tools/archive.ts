import { z } from 'zod'
import { deleteOwnedGear, restoreOwnedGear } from '@/core/owned-gear'
import { archiveProject, findProject, updateProject } from '@/core/projects'
import { deleteQuoteDrafts } from '@/core/quotes'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { updateSubrental } from '@/core/rental'
import { removeRows, restoreRows } from '@/data/projects'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import type { Project } from '@/types'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { rowsIn } from '../records/describeProject'
import { kinds, need } from '../records/kinds'
import { describeRecord } from '../records/namedRecord'

const kind = z.enum(['project', 'ownedGear', 'subrental', 'timesheet', 'quote', 'gearRow'])
type Kind = z.infer<typeof kind>

type Removed = ReturnType<typeof removeRows>['removed']

/** Drafts and rows have no trash: this window keeps them, for as long as the assistant goes on asking. */
const removedQuotes = new Map<string, Quote>()
const removedRows = new Map<string, Removed>()

function needRemoved<Value>(removed: ReadonlyMap<string, Value>, id: string): Value {
  const found = removed.get(id)
  if (found) return found
  throw new ToolError(
    'REFUSED',
    'This is gone by now. What stood there is in the answer from when you archived it: write it anew.',
  )
}

/** What each kind has in place of being deleted: people find it again, and take it back. */
const put: Record<Exclude<Kind, 'gearRow'>, (id: string, restore: boolean) => void | Promise<void>> = {
  project: (id, restore) => archiveProject(id, !restore),
  ownedGear: (id, restore) => void (restore ? restoreOwnedGear([id]) : deleteOwnedGear([id])),
  subrental: (id, restore) => void updateSubrental(id, { status: restore ? 'draft' : 'archived' }),
  timesheet: (id, restore) => void updateRecord(timesheetProjects, id, { deleted: !restore }),
  async quote(id, restore) {
    const quote = getRecord(customerQuotes, id)
    if (restore) {
      if (!quote) addRecord(customerQuotes, needRemoved(removedQuotes, id))
      return
    }
    if (!(await deleteQuoteDrafts([id])))
      throw new ToolError('REFUSED', 'This quote was sent, and is kept. Only drafts can go.')
    if (quote) removedQuotes.set(id, quote)
  },
}

/** Takes a row off a gear list or puts it back, and answers it. */
function putRow(projectId: string, id: string, restore: boolean) {
  const project = need('project', projectId) as Project
  const key = `${projectId}/${id}`
  const removed = restore ? needRemoved(removedRows, key) : removeRows(project, new Set([id])).removed
  const [row] = removed
  if (!row) throw new ToolError('NOT_FOUND', `There is no row "${id}" in ${project.name} that could go.`)
  updateProject(projectId, (current) =>
    restore ? restoreRows(current, removed) : removeRows(current, new Set([id])).project,
  )
  removedRows.set(key, removed)
  const category = [...project.categories, ...project.temporaryGear].find((one) => one.id === row.categoryId)
  return { ...rowsIn(project)(row.item), category: category?.name }
}

export default defineTool({
  title: 'Archive, or take back from there',
  description:
    'Archives a project or a sub-rental, puts own gear or a timesheet into the trash, deletes the draft of a quote, or takes a row off a gear list. Nothing else is ever deleted. With "restore" it comes back; drafts and rows only within a few minutes.',
  input: z.object({
    kind,
    id: z.string(),
    projectId: z.string().optional().describe('For a gearRow: its project'),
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
  run: ({ kind: name, id, projectId, restore = false }, { account, about }) =>
    account.write(async () => {
      const answer = { kind: name, id, archived: !restore }
      if (name === 'gearRow') {
        if (!projectId) throw new ToolError('INVALID', 'Name the project of the row.')
        about('project', projectId)
        return { ...answer, before: putRow(projectId, id, restore) }
      }
      const isBack = name === 'quote' && restore
      const record = isBack
        ? (getRecord(customerQuotes, id) ?? needRemoved(removedQuotes, id))
        : need(name, id)
      about(name, id)
      const { status } = record as RentalTransaction | Quote
      if (name === 'subrental' && !restore && ['accepted', 'active'].includes(status ?? ''))
        throw new ToolError(
          'REFUSED',
          'This gear is out, or promised to somebody. The user has to end that first.',
        )
      const before =
        name === 'project'
          ? { name: findProject(id)?.name, archived: !!findProject(id)?.archived }
          : describeRecord(kinds[name].records, record)
      await put[name](id, restore)
      return { ...answer, before }
    }),
})
