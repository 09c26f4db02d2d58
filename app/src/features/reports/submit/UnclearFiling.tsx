import { useState } from 'react'
import type { SubmissionResult } from '@/data/elster/services/elsterFunctions'
import { askWhatBecameOf, type FilingSubject } from '@/data/elster/services/fileReturn'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'

interface UnclearFilingProps {
  uid: string
  subject: FilingSubject
  /** Called with null when the filing never arrived. */
  onClear: (result: SubmissionResult | null) => void
}

/** Stands where one would send a return whose last answer got lost. */
export function UnclearFiling({ uid, subject, onClear }: UnclearFilingProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const [isAsking, setIsAsking] = useState(false)
  const [isStillUnclear, setIsStillUnclear] = useState(false)
  const ask = async () => {
    setIsAsking(true)
    try {
      onClear(await askWhatBecameOf(uid, subject))
    } catch {
      // Whatever went wrong: until there is an answer, it may have been filed.
      setIsStillUnclear(true)
      setIsAsking(false)
    }
  }
  return (
    <Notice
      tone="warning"
      title={t('accounting.elster.submit.unclear', 'It may have been filed')}
      actions={
        <Button size="sm" busy={isAsking} disabledReason={offline} onClick={() => void ask()}>
          {t('accounting.elster.submit.ask', 'Ask what became of it')}
        </Button>
      }
    >
      {isStillUnclear
        ? t('accounting.elster.submit.stillUnclear', 'Nobody knows yet. Ask again in a minute.')
        : t(
            'accounting.elster.submit.unclearText',
            'The answer of the tax office got lost. Don’t send it again before you know.',
          )}
    </Notice>
  )
}
