/*
 * Gathers the lens, filter and ND texts to offer for a take, from the project's equipment and from
 * rows already logged. Both sources fill the same three sets, so identical texts collapse into
 * one, while spellings that differ in case stay apart. Blanks are dropped and the order is set
 * only at the end.
 */
import { gradesOf } from '@/data/projects'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { isRecord } from '@/shared/utils/plain'
import { list, record, trimmedText } from '@/shared/utils/shape'
import type { Project } from '@/types'

const suggested = ['lens', 'filter', 'nd'] as const

export type CameraLogSuggestions = Record<(typeof suggested)[number], string[]>

const natural = new Intl.Collator('en', { numeric: true })

/** "ND", "IRND" and "IR-ND". */
const neutralDensity = /^(?:ir[ -]?)?nd\b/i

/** What the project has with it, and what was written before. */
export function collectCameraLogSuggestions(
  project: Pick<Project, 'settings' | 'projectRequirements'>,
  rows: unknown,
): CameraLogSuggestions {
  const found = { lens: new Set<string>(), filter: new Set<string>(), nd: new Set<string>() }
  const lenses = record(record(project.projectRequirements).lenses).selectedLenses
  for (const lens of list(lenses))
    found.lens.add(trimmedText(record(lens).name) || trimmedText(record(lens).label))

  const { cameraPackages, temporaryCameraPackages } = record(project.settings)
  for (const camera of [...list(cameraPackages), ...list(temporaryCameraPackages)]) {
    for (const filter of list(record(record(camera).matteboxFilter).filters)) {
      const type = trimmedText(record(filter).type)
      if (!type) continue
      // A take has one of them.
      const grades = gradesOf(record(filter).grade)
      // With grades `0.3` and `0.6`, type `ND` gives `ND 0.3` and `ND 0.6`, both under `nd`; a
      // type without grades is offered by its bare name.
      const names = grades.length ? grades.map((grade) => `${type} ${grade}`) : [type]
      for (const name of names) found[neutralDensity.test(type) ? 'nd' : 'filter'].add(name)
    }
  }

  for (const row of list<CameraLogRow>(rows).filter(isRecord)) {
    for (const field of suggested) found[field].add(trimmedText(row[field]))
  }

  // Removes the empty text that blank fields have added above. Numeric collation puts `25mm`
  // before `100mm`.
  const sorted = (names: Set<string>) => [...names].filter(Boolean).sort(natural.compare)
  return { lens: sorted(found.lens), filter: sorted(found.filter), nd: sorted(found.nd) }
}
