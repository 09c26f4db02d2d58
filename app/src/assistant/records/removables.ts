import { updateProject } from '@/core/projects'
import { deleteQuoteDrafts } from '@/core/quotes'
import { addRecord, getRecord } from '@/core/records'
import { categoryDisplayName, removeRows, restoreRows } from '@/data/projects'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import { projects } from '@/data/records/projects'
import { translate } from '@/i18n'
import type { Project } from '@/types'
import { ToolError } from '../account/ToolError'
import { rowsIn } from './describeProject'
import { type KindName, need } from './kinds'
import { describeRecord } from './namedRecord'

/** Something that the application deletes without a trash. */
export interface Removable<Content extends object = object> {
  /** Under which its content is kept. */
  key: string
  /** What its person reads of it: the record, and the tool that would have changed it alike. */
  about: readonly [kind: KindName, id: string, tool?: string]
  /** All that is needed to put it back; nothing where it is gone. */
  read: () => Content | undefined
  remove: () => void | Promise<void>
  put: (content: Content) => void
  describe: (content: Content) => Record<string, unknown>
}

const removable = <Content extends object>(parts: Removable<Content>) => parts as unknown as Removable

function needProject(id: string | undefined): Project {
  if (id) return need('project', id) as Project
  throw new ToolError('INVALID', 'Name the project, too.')
}

type Rows = ReturnType<typeof removeRows>['removed']

function gearRow(id: string, projectId: string | undefined) {
  const project = needProject(projectId)
  const take = (from: Project) => removeRows(from, new Set([id]))
  return removable<Rows>({
    key: `${project.id}/${id}`,
    about: ['project', project.id, 'save_gear'],
    read: () => {
      const { removed } = take(needProject(project.id))
      return removed.length ? removed : undefined
    },
    remove: () => void updateProject(project.id, (current) => take(current).project),
    put: (rows) => updateProject(project.id, (current) => restoreRows(current, rows)),
    describe: ([row]) => {
      const categories = [...project.categories, ...project.temporaryGear]
      const category = categories.find((one) => one.id === row?.categoryId)
      return {
        ...(row && rowsIn(project)(row.item)),
        ...(category && { category: categoryDisplayName(translate, category.name) }),
      }
    },
  })
}

function callSheet(id: string, projectId: string | undefined) {
  const project = needProject(projectId)
  const change = (next: (sheets: readonly CallSheet[]) => CallSheet[]) =>
    updateProject(project.id, (current) => ({ ...current, callSheets: next(current.callSheets ?? []) }))
  const read = () => needProject(project.id).callSheets?.find((sheet) => sheet.id === id)
  return removable<CallSheet>({
    key: `${project.id}/${id}`,
    about: ['project', project.id, 'save_call_sheet'],
    read,
    remove: () => {
      if (read()?.published)
        throw new ToolError(
          'REFUSED',
          'This call sheet was published, and the crew reads it. The user has to end that.',
        )
      change((sheets) => sheets.filter((sheet) => sheet.id !== id))
    },
    put: (sheet) => change((sheets) => [...sheets, sheet]),
    describe: (sheet) => describeRecord(projects, sheet),
  })
}

const quote = (id: string) =>
  removable<Quote>({
    key: id,
    about: ['quote', id],
    read: () => getRecord(customerQuotes, id),
    remove: async () => {
      if (!(await deleteQuoteDrafts([id])))
        throw new ToolError('REFUSED', 'This quote was sent, and is kept. Only drafts can go.')
    },
    put: (draft) => void addRecord(customerQuotes, draft),
    describe: (draft) => describeRecord(customerQuotes, draft),
  })

export const removables = { gearRow, callSheet, quote }
