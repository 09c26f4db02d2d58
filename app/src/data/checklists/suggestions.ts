/*
 * Picks the checklist lines that suit a project's departments and sorts proposed lines into new
 * ones and repeats. Departments become template categories, which filter the items of prep
 * templates. The sorting is a separate step that takes lines from any source and compares labels
 * by a normalised key. Neither step changes its arguments.
 */
import type { ChecklistTemplate, ChecklistTemplateLine } from '@/data/records/checklistTemplates'
import { generateId } from '@/shared/utils/generateId'
import type { ProposedLine } from './aiChecklist'
import type { ChecklistDepartment } from './departments'

export interface ChecklistSuggestion extends ProposedLine {
  id: string
}

const categoryOf: Partial<Record<ChecklistDepartment, string>> = {
  Camera: 'camera',
  Lenses: 'lenses',
  'FIZ/Follow Focus': 'lenses',
  Monitors: 'monitoring',
  'Wireless Video': 'monitoring',
  'Media/Data': 'media',
  Power: 'power',
}

/** The lines of the prep templates that concern what the project takes along. */
export function linesForDepartments(
  templates: readonly ChecklistTemplate[],
  departments: readonly ChecklistDepartment[],
): ProposedLine[] {
  // A department without a category adds nothing, and two may share one: Lenses with FIZ/Follow
  // Focus leaves just 'lenses'. The set never holds '', so template lines without a category drop
  // out below.
  const wanted = new Set(departments.flatMap((department) => categoryOf[department] ?? []))
  return templates
    .filter(({ type }) => type === 'prep')
    .flatMap(({ items }) => items)
    .filter(({ category }) => wanted.has(category ?? ''))
    .map(({ label, notes = '', category }: ChecklistTemplateLine) => ({ label, notes, category }))
}

/** Capitals, signs and blanks make no other task. */
const keyOf = (label: string) =>
  label
    .toLowerCase()
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()

/** Parts proposals from what is on the list already, or proposed twice. */
export function splitSuggestions(
  lines: readonly ProposedLine[],
  existing: readonly { label: string }[],
): { suggestions: ChecklistSuggestion[]; duplicates: ChecklistSuggestion[] } {
  const known = new Set(existing.map(({ label }) => keyOf(label)))
  const suggestions: ChecklistSuggestion[] = []
  const duplicates: ChecklistSuggestion[] = []
  for (const line of lines) {
    const key = keyOf(line.label)
    ;(known.has(key) ? duplicates : suggestions).push({ ...line, id: generateId() })
    // Added after the test, so repeats within `lines` count too: of "Lens cloth" and
    // "lens-cloth!", both keyed "lens cloth", the second is a duplicate.
    known.add(key)
  }
  return { suggestions, duplicates }
}
