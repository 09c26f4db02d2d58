import { UserX } from 'lucide-react'
import { useState } from 'react'
import { findLeftNames, forgetLeftNames } from '@/core/erasure'
import type { NamedPaper } from '@/data/erasure'
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { useArrivalReason } from '@/shared/hooks/storage/useArrivalReason'
import { useLongTask } from '@/shared/hooks/ui/useLongTask'
import { showToast } from '@/shared/services/showToast'

/** Years after somebody was erased, the last papers may forget them as well. */
export function LeftNamesRow() {
  const { t, tPlural } = useTranslation()
  const { isRunning, run } = useLongTask('settings.leftNames')
  const arrivalReason = useArrivalReason()
  const [papers, setPapers] = useState<readonly NamedPaper[] | null>(null)
  const failed = t('settings.leftNames.failed', 'Your papers could not be looked through. Try again.')
  const look = async () => {
    const found = await run(findLeftNames, failed)
    if (found?.length) setPapers(found)
    else if (found) {
      showToast({
        message: t('settings.leftNames.none', 'All papers with such names still have to be kept.'),
      })
    }
  }
  const replace = async () => {
    const count = papers?.length ?? 0
    const isDone = await run(async () => {
      await forgetLeftNames(papers ?? [])
      return true
    }, failed)
    setPapers(null)
    if (!isDone) return
    showToast({
      type: 'success',
      message: tPlural('settings.leftNames.done', count, {
        one: 'The name in {count} paper was replaced',
        other: 'The names in {count} papers were replaced',
      }),
    })
  }
  return (
    <>
      <SettingsActionRow
        title={t('settings.leftNames.title', 'Old papers with names')}
        description={t(
          'settings.leftNames.text',
          'Finds papers that no longer have to be kept, of people who are no longer in your contacts.',
        )}
        icon={UserX}
        actionLabel={t('settings.unused.look', 'Look for them')}
        disabledReason={arrivalReason}
        isLoading={isRunning}
        onClick={() => void look()}
      />
      <ConfirmDialog
        isOpen={papers !== null}
        isDestructive
        busy={isRunning}
        title={tPlural('settings.leftNames.ask', papers?.length ?? 0, {
          one: 'Replace the name in {count} paper?',
          other: 'Replace the names in {count} papers?',
        })}
        message={t('settings.leftNames.askText', 'Sums, numbers and tax stay. This can’t be undone.')}
        confirmText={t('settings.leftNames.replace', 'Replace')}
        onCancel={() => setPapers(null)}
        onConfirm={() => void replace()}
      />
    </>
  )
}
