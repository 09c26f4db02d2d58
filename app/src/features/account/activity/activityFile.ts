/*
 * Turns activity rows into a Blob, as JSON or CSV, with the same four fields for each row in both
 * formats.
 */
import type { OwnActivityRow } from '@/data/collab/activity/ownActivity'
import type { Translate } from '@/i18n'
import { activityText } from '@/shared/components/activity/activityText'
import { buildCsv, csvBlob, spreadsheetForm } from '@/shared/utils/io/buildCsv'

/** A file of what the list shows: when, where and what. */
export function activityFile(
  t: Translate,
  rows: readonly OwnActivityRow[],
  { format, locale }: { format: 'json' | 'csv'; locale: string },
): Blob {
  // The order of these keys is the order of the CSV columns, since `Object.values` reads them in
  // turn. It has to match `header` below. A project name of null becomes an empty cell.
  const lines = rows.map((row) => ({
    time: row.created_at,
    project: row.project_name ?? '',
    action: row.action,
    text: activityText(t, { ...row, names: [row.target_label ?? ''] }),
  }))
  // JSON keeps the fixed keys; just the CSV gets translated column names.
  if (format === 'json') return new Blob([JSON.stringify(lines, null, 2)], { type: 'application/json' })
  const header = [
    t('account.activity.column.time', 'Time'),
    t('account.activity.column.project', 'Project'),
    t('account.activity.column.action', 'Kind'),
    t('account.activity.column.text', 'What'),
  ]
  return csvBlob(
    buildCsv(
      header,
      lines.map((line) => Object.values(line)),
      spreadsheetForm(locale),
    ),
  )
}
