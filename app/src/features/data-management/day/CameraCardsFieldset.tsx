import type { DayCamera, DayCard } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { CameraTape } from '../cards/CardMark'
import { CardChips } from './CardChips'

interface CameraCardsFieldsetProps {
  camera: DayCamera
  cards: readonly DayCard[]
  /** The label that the next card would get. */
  nextLabel: string
  repeated: ReadonlySet<string>
  onAdd: () => void
  onChange: (id: string, patch: Partial<DayCard>) => void
  onRemove: (id: string) => void
  onEdit: () => void
}

/** A camera with the cards that it shot on a day. */
export function CameraCardsFieldset({ camera, cards, onEdit, ...chips }: CameraCardsFieldsetProps) {
  const { t } = useTranslation()
  const { letter, name } = camera
  return (
    <fieldset className="day-cards" data-testid={`dm-cards-camera-${letter}`}>
      <legend className="sr-only">
        {letter} {name}
      </legend>
      <CameraTape letter={letter} size="md" />
      <button
        type="button"
        className="day-camera"
        title={t('dataManagement.camera.edit', 'Edit camera {letter}', { letter })}
        onClick={onEdit}
      >
        <b className="clip">{name}</b>
      </button>
      <CardChips
        {...chips}
        cards={cards}
        testid={letter}
        empty={t(
          'dataManagement.cards.cameraNotShot',
          'No cards yet for this camera. Add one if it shot today.',
        )}
      />
    </fieldset>
  )
}
