import type { NoteRow, NoteUnit } from '@/data/rental'
import type { Translate } from '@/i18n'

/** How a line's unit is called: by its serial number, else by its place; "" where the line has no other. */
export const unitNameOf = ({ units, before }: NoteRow, unit: NoteUnit, t: Translate): string =>
  unit.serial ||
  (units.length + before > 1
    ? t('handover.unit', 'No. {number}', { number: before + units.indexOf(unit) + 1 })
    : '')

export interface NoteIssue {
  /** The unit, and the part of it: "V-4-1-5", "V-4-1-5, Sun hood". Empty for a line's only unit. */
  what: string
  condition: 'damaged' | 'missing'
}

/** What is broken or missing of a line. */
export const noteIssuesOf = (row: NoteRow, t: Translate): NoteIssue[] =>
  row.units.flatMap((unit) =>
    unit.parts.flatMap(({ name, condition }, index) => {
      if (!condition || condition === 'ok') return []
      const what = [unitNameOf(row, unit, t), index > 0 && name].filter(Boolean).join(', ')
      return [{ what, condition }]
    }),
  )
