import { Popover as Base } from '@base-ui/react/popover'
import { useTranslation } from '@/i18n'
import { Dialog } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { EventForm, type EventFormProps } from './EventForm'
import { draftId } from './eventDraft'
import './EventPanel.css'

/** The bar in the calendar that the draft stands for. */
const findBar = ({ draft }: EventFormProps) =>
  document.querySelector(`[data-entry="${CSS.escape(draft.entry?.id ?? draftId)}"]`)

/** The form beside its bar in the calendar; on phones a sheet. */
export function EventPanel(props: EventFormProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 768px)')
  const title = props.draft.entry
    ? t('calendar.event.edit', 'Edit event')
    : t('calendar.event.new', 'New event')
  if (!isWide)
    return (
      <Dialog isOpen title={title} onClose={props.onClose}>
        <EventForm {...props} />
      </Dialog>
    )
  return (
    <Base.Root open onOpenChange={(open) => !open && props.onClose()}>
      <Base.Portal>
        <Base.Positioner
          className="ui-layer"
          anchor={() => findBar(props)}
          side="bottom"
          align="start"
          sideOffset={8}
          collisionPadding={12}
        >
          <Base.Popup className="ui-menu ui-popover event-panel" aria-label={title}>
            <EventForm {...props} />
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  )
}
