import { useEffect, useEffectEvent, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

interface ItemNameProps {
  name: string
  onChange: (name: string) => void
  /** The name stays as it is now. */
  onDone: () => void
}

/** Counts at once; where nothing is left of the name, the old one comes back. */
export function ItemName({ name, onChange, onDone }: ItemNameProps) {
  const { t } = useTranslation()
  /** While the field has the focus. */
  const oldName = useRef<string>(undefined)
  const commit = () => {
    if (oldName.current === undefined) return
    if (name.trim()) onDone()
    else onChange(oldName.current)
    oldName.current = undefined
  }
  // Enter closes the dialog before the field loses the focus.
  const commitLast = useEffectEvent(commit)
  useEffect(() => () => commitLast(), [])
  return (
    <TextField
      label={t('items.name', 'Item name')}
      value={name}
      onFocus={() => {
        oldName.current = name
      }}
      onChange={onChange}
      onBlur={commit}
    />
  )
}
