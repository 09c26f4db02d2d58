/*
 * Names the records that were deleted since a backup and offers to restore them. The props stay
 * the full list; the ids in `backIds` split it into a notice for what is back and another for what
 * is still gone. A click loads the lists concerned, clears the deleted flags in one step and then
 * reads each record again to see which updates held.
 */
import { useState } from 'react'
import { getRecord, inOneStep, loadRecords, updateRecord } from '@/core/records'
import type { RecordList } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import type { ImportPreview } from '@/data/storageService'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface DeletedRecordsProps {
  records: NonNullable<ImportPreview['deleted']>
}

const namesShown = 5

/** What somebody has deleted since the backup. It comes back as it was when it was deleted: that may hold later edits. */
export function DeletedRecords({ records }: DeletedRecordsProps) {
  const { t, locale } = useTranslation()
  const [backIds, setBackIds] = useState<readonly string[]>([])
  // Each click works through all the records, so the ids it sets at the end replace the earlier
  // ones instead of adding to them.
  const bringBack = async () => {
    const listed = records.map(({ stateKey, id }) => ({
      id,
      kind: recordKinds.get(stateKey) as unknown as RecordList<{ id: string; deleted?: boolean }>,
    }))
    // The updates wait for every list. If one fails to load, `Promise.all` rejects and no record
    // is touched.
    await Promise.all(listed.map(({ kind }) => loadRecords(kind)))
    inOneStep(() => {
      for (const { id, kind } of listed) updateRecord(kind, id, { deleted: false })
    })
    // A closed year takes back none of its receipts.
    setBackIds(listed.flatMap(({ id, kind }) => (getRecord(kind, id)?.deleted ? [] : id)))
  }
  // Seven names become the first five and `+ 2`. With exactly five, `rest` is 0 and nothing is
  // appended.
  const namesOf = (some: DeletedRecordsProps['records']) => {
    const named = some.map(({ name }) => name || t('settings.import.unnamed', 'without a name'))
    const rest = named.length - namesShown
    return new Intl.ListFormat(locale, { type: 'unit' }).format([
      ...named.slice(0, namesShown),
      ...(rest > 0 ? [`+ ${rest}`] : []),
    ])
  }
  const back = records.filter(({ id }) => backIds.includes(id))
  const gone = records.filter(({ id }) => !backIds.includes(id))
  return (
    <>
      {back.length > 0 && (
        <Notice tone="success">
          {t('settings.import.back', 'Back again: {names}', { names: namesOf(back) })}
        </Notice>
      )}
      {gone.length > 0 && (
        <Notice
          tone="info"
          actions={
            <Button size="sm" onClick={() => void bringBack()}>
              {t('settings.import.restore', 'Restore')}
            </Button>
          }
        >
          {t('settings.import.deleted', 'Deleted since this backup: {names}', { names: namesOf(gone) })}
        </Notice>
      )}
    </>
  )
}
