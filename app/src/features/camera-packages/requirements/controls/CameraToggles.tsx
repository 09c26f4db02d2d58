/*
 * Lets the user pick which cameras something is for. Few cameras appear as a row of toggle
 * buttons; more are moved into a popover whose trigger shows the chosen ones. Both ways use the
 * same `Toggles`, and the choice itself stays with the parent.
 */
import { ChevronDown } from 'lucide-react'
import { use } from 'react'
import { useTranslation } from '@/i18n'
import { Popover, Tape, Tapes } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import './CameraToggles.css'

export interface ProjectCamera {
  id: string
  index: number
  letter: string
  name: string
}

interface CameraTogglesProps {
  /** What the cameras are chosen for. */
  label: string
  cameras: readonly ProjectCamera[]
  chosenIds: readonly string[]
  /**
   * Reports one camera and the state it should get; the parent updates `chosenIds`.
   */
  onChange: (cameraId: string, isChosen: boolean) => void
}

/** The tapes of all cameras; those that count are filled. More than fit into a row open from a button. */
export function CameraToggles(props: CameraTogglesProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const { cameras, chosenIds } = props
  // Ten cameras still fit in a row on a wide screen and eleven open from a button; on a phone the
  // sixth makes the difference.
  if (cameras.length <= (isPhone ? 5 : 10)) return <Toggles {...props} />
  // Filtering the cameras keeps their order, whatever the order of `chosenIds`, and ignores ids
  // that no longer belong to a camera.
  const chosen = cameras.filter(({ id }) => chosenIds.includes(id))
  const label = t('project.requirements.camerasFor', 'Cameras for {name}', { name: props.label })
  return (
    <Popover
      label={label}
      align="end"
      trigger={
        <button
          type="button"
          className="ui-button quiet req-more-cameras"
          aria-label={[label, ...chosen.map(({ letter }) => letter)].join(', ')}
        >
          {chosen.length ? (
            <Tapes cameras={chosen.map(({ index }) => index)} most={4} />
          ) : (
            <Tape camera={null} />
          )}
          <ChevronDown />
        </button>
      }
    >
      <Toggles {...props} />
    </Popover>
  )
}

function Toggles({ label, cameras, chosenIds, onChange }: CameraTogglesProps) {
  const { t } = useTranslation()
  // A disabled `fieldset` disables the buttons inside it. The popover's trigger lies outside, so
  // this does not stop readers from opening it.
  return (
    <fieldset className="req-cameras" disabled={use(ReadOnly)}>
      <legend className="sr-only">
        {t('project.requirements.camerasFor', 'Cameras for {name}', { name: label })}
      </legend>
      {cameras.map(({ id, index, letter, name }) => {
        const isChosen = chosenIds.includes(id)
        return (
          <button
            key={id}
            type="button"
            aria-pressed={isChosen}
            aria-label={name}
            onClick={() => onChange(id, !isChosen)}
          >
            <Tape camera={index} letter={letter} size="md" decorative />
          </button>
        )
      })}
    </fieldset>
  )
}
