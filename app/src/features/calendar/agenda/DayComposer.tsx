import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import './DayComposer.css'

interface DayComposerProps {
  /** What the day is called, such as "today" or "20 February". */
  dayName: string
  onAdd: (name: string) => void
  /** Opens the whole form with what was typed. */
  onOpen: (name: string) => void
}

/** Adds an event to the day in view, above the bottom bar of a phone. */
export function DayComposer({ dayName, onAdd, onOpen }: DayComposerProps) {
  const { t } = useTranslation()
  const [name, setName] = useState('')
  const label = t('calendar.addTo', 'Add to {day}', { day: dayName })
  return (
    <form
      className="cal-composer"
      onSubmit={(event) => {
        event.preventDefault()
        if (name.trim()) onAdd(name)
        else onOpen('')
        setName('')
      }}
    >
      <input
        className="ui-field grow"
        aria-label={label}
        placeholder={label}
        value={name}
        onChange={({ target }) => setName(target.value)}
        enterKeyHint="done"
        autoComplete="off"
      />
      <IconButton
        icon={Plus}
        variant="primary"
        data-tour="page-action"
        label={t('calendar.event.new', 'New event')}
        onClick={() => {
          onOpen(name)
          setName('')
        }}
      />
    </form>
  )
}
