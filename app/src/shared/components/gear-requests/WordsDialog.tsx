import type { Answer } from '@/data/gear-requests/services/createGearRequestService'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useRequestStep } from './useRequestStep'

interface WordsDialogProps {
  requestId: string
  title: string
  description: string
  /** Whether a message has to be written; without this it may be empty. */
  isNeeded?: boolean
  onSend: (message: string) => Promise<Answer<unknown>>
  onClose: () => void
}

/** A step of a request that goes along with some words. */
export function WordsDialog({
  requestId,
  title,
  description,
  isNeeded = false,
  onSend,
  onClose,
}: WordsDialogProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const { take } = useRequestStep(requestId)
  const form = useDraft(
    { message: '' },
    {
      name: null,
      check: ({ message }) => ({
        message: isNeeded && !message.trim() && t('gearRequest.needsMessage', 'Write what you need to know.'),
      }),
      save: (_, { message }) => take(() => onSend(message)),
    },
  )
  return (
    <FormDialog
      form={form}
      title={title}
      description={description}
      action={title}
      disabledReason={offline}
      onClose={onClose}
    >
      <TextArea label={t('gearRequest.message', 'Message')} maxLength={2000} {...form.field('message')} />
    </FormDialog>
  )
}
