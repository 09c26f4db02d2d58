import { translate, translatePlural } from '@/i18n'
import { appVersion } from '@/shared/services/config'
import { formatDate } from '@/shared/utils/dates'

export const lockedRecordsText = (count: number): string =>
  translatePlural('settings.yourData.locked', count, {
    one: '{count} record in the file is encrypted. Unlock your records, and save the file again to read it.',
    other:
      '{count} records in the file are encrypted. Unlock your records, and save the file again to read them.',
  })

export const missingFilesText = (count: number): string =>
  translatePlural('settings.yourData.missing', count, {
    one: '{count} of your files could not be fetched, and is missing. Save the data again later to get it.',
    other:
      '{count} of your files could not be fetched, and are missing. Save the data again later to get them.',
  })

/** What the archive says of itself: people open it years later, without the application. */
export function explainArchive({ locked, missing }: { locked: number; missing: number }): string {
  const saved = { date: formatDate(new Date()), version: appVersion }
  const lines = [
    `# ${translate('settings.yourData.readme.title', 'Your data from Kelvora')}`,
    translate(
      'settings.yourData.readme.saved',
      'Saved on {date} with Kelvora {version}. You have a right to this copy (GDPR, Art. 20).',
      saved,
    ),
    translate(
      'settings.yourData.readme.data',
      '**data.json** is what the server has about you, as text that programs read (JSON). “account” is your account, “tables” has your rows by the name of their table, and “files” lists your files.',
    ),
    translate(
      'settings.yourData.readme.records',
      '**sync_entities**, one of the tables, has your projects, contacts, invoices and all else that you have entered. “type” says what a row is, “data” what it holds.',
    ),
    translate(
      'settings.yourData.readme.assets',
      '**assets** has your files themselves, in a folder for each kind. “archive_path” in the list says where each of them lies.',
    ),
    locked > 0 && lockedRecordsText(locked),
    missing > 0 && missingFilesText(missing),
    translate(
      'settings.yourData.readme.care',
      'Other people stand in here too, with their addresses. Keep it where only you can read it.',
    ),
  ]
  return `${lines.filter(Boolean).join('\n\n')}\n`
}
