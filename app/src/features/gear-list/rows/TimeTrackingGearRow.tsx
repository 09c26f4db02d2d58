/*
 * Shows a tracked item with an editable name, a badge for each day of use and a button to remove
 * it. The name is a local draft while typing; leaving the field sends it to the owner under the
 * item's sync key, and a refused draft falls back to the item's name.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Translate } from '@/i18n'
import { Badge, IconButton } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import type { GearItem } from '@/types'
import './TimeTrackingGearRow.css'

interface TimeTrackingGearRowProps {
  item: GearItem
  /** Answers whether all days took the name; the row says what they are called now. */
  onRename?: (syncKey: string, name: string) => boolean
  onDelete?: (syncKey: string) => void
  readOnly?: boolean
  t: Translate
}

/** A row that time tracking keeps in the temporary gear; changes go to where it comes from. */
export function TimeTrackingGearRow({
  item,
  onRename,
  onDelete,
  readOnly = false,
  t,
}: TimeTrackingGearRowProps) {
  const [name, setName] = useState(item.name)
  // Remembers which name the draft started from. When the item brings another one, both are set
  // during the render, so the old name is never painted; an unfinished draft is lost then.
  const [shownName, setShownName] = useState(item.name)
  if (shownName !== item.name) {
    setShownName(item.name)
    setName(item.name)
  }
  const key = item._ttSyncKey ?? ''
  const handleBlur = () => {
    const text = name.trim()
    if (text === item.name) return
    // An empty name, a refusal and a missing `onRename` all end the same way. After a yes the
    // draft stays until the item brings its new name.
    if (!text || !onRename?.(key, text)) setName(item.name)
  }
  return (
    <div className="tracked-row">
      <input
        className="edit grow"
        aria-label={t('items.name', 'Item name')}
        readOnly={readOnly}
        value={name}
        onChange={(event) => setName(event.target.value)}
        onBlur={handleBlur}
      />
      <span className="ui-badges">
        {item.usageDates?.map((day) => (
          <Badge key={day}>{formatDate(day)}</Badge>
        ))}
      </span>
      {!readOnly && (
        <IconButton
          data-edits
          size="sm"
          icon={Trash2}
          label={t('items.remove', 'Remove item')}
          onClick={() => onDelete?.(key)}
        />
      )}
    </div>
  )
}
