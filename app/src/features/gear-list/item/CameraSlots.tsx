/*
 * Divides a row's units among the cameras, with a checkbox per camera where units are shared and a
 * stepper per camera otherwise. It keeps no state: counts come from the slots, and each change
 * passes a complete new list to onChange.
 */
import type { AssignableCamera } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox, Stepper, Tape } from '@/shared/components'
import './CameraSlots.css'

interface CameraSlotsProps {
  /** The label of each unit's camera; empty where it has none. */
  slots: readonly string[]
  /** Where there are more cameras than these, they share them. */
  units: number
  cameras: readonly AssignableCamera[]
  onChange: (slots: string[]) => void
}

/** Which cameras the units of a row are for. A single unit can serve several of them. */
export function CameraSlots({ slots, units, cameras, onChange }: CameraSlotsProps) {
  const { t } = useTranslation()
  const countOf = (label: string) => slots.filter((slot) => slot === label).length
  const free = slots.filter((slot) => !slot).length
  // A single unit always gets ticks. So does a row with more labels than units: three labels on
  // two units leave 3 > 2, and steppers could not show that.
  const isShared = units === 1 || slots.length - free > units

  // Rebuilds the list in camera order and fills it up with empty slots to its old length. With
  // three slots holding one A and one B, setting A to 2 gives A, A, B.
  const setCount = (label: string, count: number) => {
    const labels = cameras.flatMap((camera) =>
      Array.from({ length: camera.label === label ? count : countOf(camera.label) }, () => camera.label),
    )
    onChange(Array.from({ length: slots.length }, (_, unit) => labels[unit] ?? ''))
  }
  return (
    <fieldset className="camera-slots">
      <legend>{t('gearList.cameras', 'Cameras')}</legend>
      {cameras.map(({ label, letter, index, name }) => {
        const count = countOf(label)
        return isShared ? (
          <Checkbox
            key={label}
            checked={count > 0}
            onChange={(isOn) =>
              onChange(isOn ? [...slots.filter(Boolean), label] : slots.filter((slot) => slot !== label))
            }
          >
            <Tape camera={index} letter={letter} size="md" decorative />
            {name}
          </Checkbox>
        ) : (
          <span key={label} className="line">
            <Tape camera={index} letter={letter} size="md" decorative />
            <Stepper
              aria-label={t('gearList.unitsFor', 'Units for {camera}', { camera: name })}
              min={0}
              max={count + free}
              value={count}
              onChange={(next) => setCount(label, next)}
            />
          </span>
        )
      })}
    </fieldset>
  )
}
