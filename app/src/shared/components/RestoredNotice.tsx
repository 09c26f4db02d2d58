import { useTranslation } from '@/i18n'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { keepFocus } from '@/shared/utils/focusable'
import { Button } from './Button'
import { Notice } from './Notice'

/** Says of a form that it began with what was typed before a reload, and leads back to the record as it is. */
export function RestoredNotice({ form: { isRestored, reset } }: { form: Partial<Draft<unknown>> }) {
  const { t } = useTranslation()
  if (!isRestored || !reset) return null
  return (
    <Notice
      actions={
        <Button
          size="sm"
          onClick={({ currentTarget }) => {
            keepFocus(currentTarget)
            reset()
          }}
        >
          {t('ui.draft.startOver', 'Start over')}
        </Button>
      }
    >
      {t('ui.draft.restored', 'What you had typed here is back.')}
    </Notice>
  )
}
