import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { DeleteButton, Stepper } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import { DetailField } from './DetailField'
import './DeviceListField.css'

interface DeviceListFieldProps {
  label: string
  labelEnd?: ReactNode
  hint?: ReactNode
  /** Names of the devices; one that is there twice stands twice. */
  value: readonly string[] | undefined
  onChange: (names: string[]) => void
  /** The tables of the catalogue to choose from. */
  tables: string
  addLabel: string
}

/** Names with how often they are there, in the order of the first. */
function countNames(names: readonly string[]): [string, number][] {
  const counts = new Map<string, number>()
  for (const name of names) {
    if (name) counts.set(name, (counts.get(name) ?? 0) + 1)
  }
  return [...counts]
}

/** Several devices of one kind, such as the motors on a lens. */
export function DeviceListField({
  value: stored,
  onChange,
  tables,
  addLabel,
  ...field
}: DeviceListFieldProps) {
  const value = Array.isArray(stored) ? (stored as string[]) : []
  const { t } = useTranslation()
  const options = useDeviceOptions(tables)
  const entries = countNames(value)
  const setCount = (name: string, count: number) =>
    onChange(
      entries.flatMap(
        ([other, before]) => new Array(other === name ? count : before).fill(other) as string[],
      ),
    )
  return (
    <DetailField
      {...field}
      summary={entries.map(([name, count]) => (count > 1 ? `${count}× ${name}` : name)).join(', ')}
    >
      <ul className="device-list">
        {entries.map(([name, count]) => (
          <li key={name}>
            <Stepper aria-label={name} value={count} max={20} onChange={(next) => setCount(name, next)} />
            <span className="grow">{name}</span>
            <DeleteButton
              label={t('cameraPackage.removeDevice', 'Remove {name}', { name })}
              onDelete={() => setCount(name, 0)}
            />
          </li>
        ))}
      </ul>
      <div data-edits>
        <DeviceSelectField
          aria-label={addLabel}
          value=""
          noneLabel={addLabel}
          options={options}
          onChange={(name) => name && onChange([...value, name])}
        />
      </div>
    </DetailField>
  )
}
