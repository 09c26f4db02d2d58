/*
 * Edits the gear of one shot as a list of name and quantity, with a last row to type the next
 * entry. The list belongs to the parent: each change hands a new array to `onChange`, and only the
 * text being typed is kept here. Names from the project's gear list are suggested, and a name that
 * matches one is linked to its device when it is added.
 */
import { Plus, X } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useProject } from '@/core/projects'
import { listGearListEntries } from '@/data/projects'
import { type ShotEquipment, withEquipmentIds } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { IconButton, Stepper, SuggestField } from '@/shared/components'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { isComposing } from '@/shared/utils/isComposing'
import './EquipmentField.css'

interface EquipmentFieldProps {
  projectId: string
  equipment: readonly ShotEquipment[]
  onChange: (equipment: ShotEquipment[]) => void
}

/** What a shot needs beside camera and lens. The gear list is offered; anything else is marked in the list as missing. */
export function EquipmentField({ projectId, equipment, onChange }: EquipmentFieldProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  // Empty until the project is there; the field then still takes free text, only without
  // suggestions.
  const entries = useMemo(() => (project ? listGearListEntries(project) : []), [project])
  // The gear list may hold a name more than once, and it is to be suggested once.
  const names = useMemo(() => [...new Set(entries.map(({ name }) => name))], [entries])
  const [text, setText] = useState('')
  const add = () => {
    const name = text.trim()
    if (!name) return
    // The match is exact, capitals included: with "Slider" on the gear list, "Slider" gets the
    // device of the first entry so named, while "slider" is added with null.
    const deviceId = entries.find((entry) => entry.name === name)?.deviceId ?? null
    // A new entry starts with one piece, to be raised with its stepper.
    onChange(withEquipmentIds([...equipment, { name, deviceId, qty: 1 }]))
    setText('')
  }
  return (
    <div className="equipment-field">
      {equipment.map((entry, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two may be called alike
        <div key={index} className="entry">
          <Stepper
            aria-label={t('preproduction.gear.quantity', 'Quantity of {name}', { name: entry.name })}
            value={entry.qty ?? 1}
            onChange={(qty) =>
              onChange(equipment.map((other) => (other === entry ? { ...entry, qty } : other)))
            }
          />
          <span className="grow clip">{entry.name}</span>
          <IconButton
            data-edits
            icon={X}
            size="sm"
            label={t('preproduction.gear.remove', 'Remove {name}', { name: entry.name })}
            onClick={oncePerPress(() => onChange(equipment.filter((other) => other !== entry)))}
          />
        </div>
      ))}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Enter in the field within adds */}
      <div
        className="entry"
        onKeyDown={(event) => {
          // Enter is left alone while an input method is composing a word, when something within
          // has already handled it, and when there is nothing to add. In the last case it keeps
          // its usual effect on a form around the field.
          if (event.key !== 'Enter' || isComposing(event) || event.defaultPrevented || !text.trim()) return
          // Keeps the Enter that adds an entry from submitting a surrounding form as well.
          event.preventDefault()
          add()
        }}
      >
        <SuggestField
          className="grow"
          label={t('preproduction.gear.title', 'Further gear')}
          placeholder={t('preproduction.gear.example', 'Slider, dolly, jib')}
          value={text}
          options={names}
          onChange={setText}
        />
        <IconButton
          data-edits
          icon={Plus}
          label={t('preproduction.gear.addEntry', 'Add gear')}
          onClick={add}
        />
      </div>
    </div>
  )
}
