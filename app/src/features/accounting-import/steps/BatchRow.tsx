/*
 * Shows one past import with a button that removes it again. The first press arms the button and
 * changes its label, the next one starts the undo, and losing focus disarms it. The undo returns
 * the contacts that are still in use, and the success message names them.
 */
import { useState } from 'react'
import { undoImportBatch } from '@/core/accounting-import'
import type { ImportBatch } from '@/data/accounting/import'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { SettingsRow } from '@/shared/components/SettingsCard'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDateTime } from '@/shared/utils/dates'
import { fileWords } from './fileWords'

/**
 * Limits the names in the message, not the count: with 7 contacts kept, it says 7 and shows 5
 * names and an ellipsis.
 */
const mostNames = 5

interface BatchRowProps {
  batch: ImportBatch
  /**
   * Called after a successful undo and not after a failed one, so the row can stay for another
   * try.
   */
  onGone?: () => void
}

/** One import, and the way to take it back. */
export function BatchRow({ batch, onGone }: BatchRowProps) {
  const { t, tPlural, locale } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const takeBack = async () => {
    setIsBusy(true)
    try {
      const kept = await undoImportBatch(batch, t('accountingImport.undone', 'Import taken back'))
      const names = kept.slice(0, mostNames).map(({ name }) => name)
      showToast({
        type: 'success',
        message: kept.length
          ? tPlural(
              'accountingImport.undoneBut',
              kept.length,
              {
                one: 'Import taken back. {names} is in use and stays.',
                other: 'Import taken back. {count} contacts are in use and stay: {names}',
              },
              { names: [...names, ...(kept.length > mostNames ? ['…'] : [])].join(', ') },
            )
          : t('accountingImport.undone', 'Import taken back'),
      })
      onGone?.()
    } catch (error) {
      // The undo can stop partway, which is why the message asks to repeat it.
      reportError({ message: 'An import was not taken back', error, source: 'BatchRow' })
      showToast({
        type: 'error',
        message: t(
          'accountingImport.undoFailed',
          'A part of the import is still here. Take it back once more.',
        ),
      })
    } finally {
      // Stands in finally so that the button is usable again after a failure too; the repeat
      // depends on it.
      setIsBusy(false)
    }
  }
  // The promise can be dropped here because takeBack reports its own failures.
  const { isArmed, press, disarm } = useArmedAction(() => void takeBack())
  return (
    <SettingsRow
      title={`${fileWords(t)[batch.fileType]} · ${batch.created.toLocaleString(locale)}`}
      description={formatDateTime(batch.at)}
    >
      <Button variant={isArmed ? 'danger' : 'default'} busy={isBusy} onClick={press} onBlur={disarm}>
        {isArmed
          ? t('accountingImport.undoSure', 'Remove all of it?')
          : t('accountingImport.undo', 'Take back')}
      </Button>
    </SettingsRow>
  )
}
