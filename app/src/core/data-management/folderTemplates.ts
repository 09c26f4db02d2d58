import { builtInTemplates, cleanTree, validateFolderTemplate } from '@/data/folder-templates'
import { type FolderTemplate, folderTemplates } from '@/data/records/folderTemplates'
import { compareNames } from '@/shared/utils/compareNames'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import { addRecord, getRecord, removeRecord, type Step, updateRecord, useRecords } from '../records'

/** Somebody tried to change a template that comes with the application. */
export class BuiltInTemplateError extends Error {}

/** All templates: those of the application first, then the user's own by name. */
export const useFolderTemplates = (): readonly FolderTemplate[] => [
  ...builtInTemplates,
  ...[...useRecords(folderTemplates)].sort((a, b) => compareNames(a.name, b.name)),
]

const findBuiltIn = (id: unknown) => builtInTemplates.find((template) => template.id === id)

export const findFolderTemplate = (id: string): FolderTemplate | undefined =>
  findBuiltIn(id) ?? getRecord(folderTemplates, id)

/** Stores a new template, or a new version of one; throws with the reason when it can't be one. */
export function saveFolderTemplate(input: Partial<FolderTemplate>, step?: Step): FolderTemplate {
  if (!isRecord(input)) throw new Error('folderTemplate: input must be an object')
  const stored = input.id ? findFolderTemplate(input.id) : undefined
  if (stored?.builtIn)
    throw new BuiltInTemplateError(`template "${stored.name}" is a built-in preset and cannot be modified`)
  if (input.builtIn === true)
    throw new BuiltInTemplateError('cannot create a built-in template from the public API')
  if (input.tree !== undefined && !Array.isArray(input.tree))
    throw new Error('folderTemplate: tree must be an array')
  const now = nowIso()
  const verdict = validateFolderTemplate({
    id: input.id || generateId(),
    name: text(input.name),
    description: text(input.description),
    tree: input.tree ?? [],
    createdAt: input.createdAt || stored?.createdAt || now,
    updatedAt: now,
  })
  if (!verdict.ok) throw new Error(verdict.error)
  const { id, ...fields } = verdict.value
  return (
    (stored && updateRecord(folderTemplates, id, fields, step)) ||
    addRecord(folderTemplates, verdict.value, step)
  )
}

export const deleteFolderTemplate = (id: string, step?: Step): void => removeRecord(folderTemplates, id, step)

function parse(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch (error) {
    throw new Error(`folderTemplate import: invalid JSON — ${(error as Error).message || 'parse failed'}`)
  }
}

/** Always makes a new one of the user's own, whatever the file says. */
export function importFolderTemplate(json: string, step?: Step): FolderTemplate {
  const root = parse(json)
  if (!isRecord(root)) throw new Error('folderTemplate import: root must be an object')
  return saveFolderTemplate(
    { name: text(root.name), description: text(root.description), tree: cleanTree(root.tree) },
    step,
  )
}

/** Writes a template as the text that `importFolderTemplate` reads. */
export const exportFolderTemplate = ({ name, description, tree }: FolderTemplate): string =>
  JSON.stringify({ name, description, tree }, null, 2)
