import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import type { LiveSheetData } from '../useLiveSheetData'
import type { EditSheet } from '../useSheets'

export interface SectionProps {
  project: Project
  sheet: CallSheet
  /** The first day of the sheet, "" before one is chosen. */
  date: string
  editSheet: EditSheet
  liveData: LiveSheetData
  /** The first day as the project has it now. */
  live: CallSheetSnapshot | undefined
}

type TextGroup = 'header' | 'schedule' | 'logistics' | 'notes' | 'hotel' | 'catering' | 'dayInfo'

/** Ties fields to a group of texts: `{...field('hospital')}`. */
export const textsOf =
  <Group extends TextGroup>({ sheet, editSheet }: Pick<SectionProps, 'sheet' | 'editSheet'>, group: Group) =>
  (name: Exclude<keyof NonNullable<CallSheet[Group]>, 'departmentCallTimes'> & string) => ({
    value: String((sheet[group] as Record<string, unknown> | undefined)?.[name] ?? ''),
    onChange: (value: string) =>
      editSheet((current) => ({ ...current, [group]: { ...current[group], [name]: value } }), {
        field: `${group}.${name}`,
      }),
    autoComplete: 'off',
  })

type RowList = 'cast' | 'scenes' | 'extras' | 'driveSchedule' | 'locationNotes' | 'specialNotes'

/** Ties a `RowsEditor` to a list of the sheet. */
export const rowsOf = <List extends RowList>(
  { sheet, editSheet }: Pick<SectionProps, 'sheet' | 'editSheet'>,
  list: List,
) => {
  type Rows = NonNullable<CallSheet[List]>
  return {
    rows: sheet[list] as Rows | undefined,
    onChange: (change: (rows: Rows[number][]) => Rows[number][], field?: string) =>
      editSheet((current) => ({ ...current, [list]: change((current[list] ?? []) as Rows[number][]) }), {
        field: field && `${list}:${field}`,
      }),
  }
}
