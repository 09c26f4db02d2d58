import { useTranslation } from '@/i18n'
import { RestoredNotice } from '@/shared/components/RestoredNotice'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useOwnForm } from '@/shared/hooks/forms/useOwnForm'
import { EntryPanel } from './EntryPanel'
import { EventForm, type EventFormProps } from './EventForm'
import { draftId } from './eventDraft'

/** The form of an event beside the bar that the draft stands for. */
export function EventPanel({ onSave, onRemove, onClose, ...props }: EventFormProps) {
  const { t } = useTranslation()
  const { draft, onChange } = props
  const form = useOwnForm(`event:${draft.entry?.id ?? 'new'}`, draft, onChange)
  const after = (step: () => void) => () => {
    form.forget()
    step()
  }
  const { leave, question } = useAskBeforeLeaving({ isChanged: form.isChanged, onClose: after(onClose) })
  return (
    <EntryPanel
      entryId={draft.entry?.id ?? draftId}
      title={draft.entry ? t('calendar.event.edit', 'Edit event') : t('calendar.event.new', 'New event')}
      onClose={() => leave()}
    >
      <RestoredNotice form={form} />
      <EventForm {...props} onSave={after(onSave)} onRemove={after(onRemove)} onClose={() => leave()} />
      {question}
    </EntryPanel>
  )
}
