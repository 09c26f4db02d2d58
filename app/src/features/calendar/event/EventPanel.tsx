import { useTranslation } from '@/i18n'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { EntryPanel } from './EntryPanel'
import { EventForm, type EventFormProps } from './EventForm'
import { draftId } from './eventDraft'

/** The form of an event beside the bar that the draft stands for. */
export function EventPanel(props: EventFormProps) {
  const { t } = useTranslation()
  const { entry } = props.draft
  const { leave, question } = useAskBeforeLeaving({
    isChanged: useIsChanged(props.draft),
    onClose: props.onClose,
  })
  return (
    <EntryPanel
      entryId={entry?.id ?? draftId}
      title={entry ? t('calendar.event.edit', 'Edit event') : t('calendar.event.new', 'New event')}
      onClose={() => leave()}
    >
      <EventForm {...props} onClose={() => leave()} />
      {question}
    </EntryPanel>
  )
}
