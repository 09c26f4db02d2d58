import { useState } from 'react'
import { inOneStep, loadRecords, updateRecord } from '@/core/records'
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
  const [isBack, setIsBack] = useState(false)
  const kinds = new Map(
    records.map(({ stateKey }) => [
      stateKey,
      recordKinds.get(stateKey) as unknown as RecordList<{ id: string; deleted?: boolean }>,
    ]),
  )
  const bringBack = async () => {
    await Promise.all([...kinds.values()].map(loadRecords))
    inOneStep(() => {
      for (const { stateKey, id } of records) {
        const kind = kinds.get(stateKey)
        if (kind) updateRecord(kind, id, { deleted: false })
      }
    })
    setIsBack(true)
  }
  const named = records.map(({ name }) => name || t('settings.import.unnamed', 'without a name'))
  const rest = named.length - namesShown
  const names = new Intl.ListFormat(locale, { type: 'unit' }).format([
    ...named.slice(0, namesShown),
    ...(rest > 0 ? [`+ ${rest}`] : []),
  ])
  return isBack ? (
    <Notice tone="success">{t('settings.import.back', 'Back again: {names}', { names })}</Notice>
  ) : (
    <Notice
      tone="info"
      actions={
        <Button size="sm" onClick={() => void bringBack()}>
          {t('settings.import.restore', 'Restore')}
        </Button>
      }
    >
      {t('settings.import.deleted', 'Deleted since this backup: {names}', { names })}
    </Notice>
  )
}
