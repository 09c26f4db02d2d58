import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton, TextField } from '@/shared/components'
import './AddTask.css'

interface AddTaskProps {
  group: string
  onAdd: (label: string) => void
  onClose: () => void
}

/** Stays open after each task, for the next. */
export function AddTask({ group, onAdd, onClose }: AddTaskProps) {
  const { t } = useTranslation()
  const [label, setLabel] = useState('')
  const name = t('checklists.addTo', 'Add to {group}', { group })
  return (
    <form
      className="check-add"
      onSubmit={(event) => {
        event.preventDefault()
        if (label.trim()) onAdd(label.trim())
        setLabel('')
      }}
    >
      <TextField
        aria-label={name}
        placeholder={name}
        autoFocus
        enterKeyHint="done"
        value={label}
        onChange={setLabel}
        onKeyDown={(event) => {
          if (event.key === 'Escape' && !label) onClose()
        }}
      />
      <IconButton icon={Plus} type="submit" variant="default" label={t('checklists.add', 'Add task')} />
    </form>
  )
}
