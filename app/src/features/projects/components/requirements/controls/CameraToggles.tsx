import { useTranslation } from '@/i18n'
import { Tape } from '@/shared/components'
import { cameraLabelOf } from '@/shared/utils/project/cameraLetters'

export interface ProjectCamera {
  id: string
  index: number
  letter: string
}

interface CameraTogglesProps {
  /** What the cameras are chosen for. */
  label: string
  cameras: readonly ProjectCamera[]
  chosenIds: readonly string[]
  onChange: (cameraId: string, isChosen: boolean) => void
}

/** The tapes of all cameras; those that count are filled. */
export function CameraToggles({ label, cameras, chosenIds, onChange }: CameraTogglesProps) {
  const { t } = useTranslation()
  return (
    <fieldset className="req-cameras">
      <legend className="sr-only">
        {t('project.requirements.camerasFor', 'Cameras for {name}', { name: label })}
      </legend>
      {cameras.map(({ id, index, letter }) => {
        const isChosen = chosenIds.includes(id)
        return (
          <button
            key={id}
            type="button"
            aria-pressed={isChosen}
            aria-label={cameraLabelOf(letter)}
            onClick={() => onChange(id, !isChosen)}
          >
            <Tape camera={index} letter={letter} size="md" decorative />
          </button>
        )
      })}
    </fieldset>
  )
}
