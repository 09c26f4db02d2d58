import { daysForReels, updateShootingDay } from '@/core/data-management'
import { cameraCard, freeLetter, isCameraLetter, newDayCamera } from '@/data/data-management'
import type { DayCamera, ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface CameraDialogProps {
  day: ShootingDay
  /** All days of the production, over which reels are counted. */
  days: readonly ShootingDay[]
  /** A camera without an id is a new one. */
  camera: Partial<DayCamera>
  onClose: () => void
}

/** Letter and name of a camera. Its cards go with the letter. */
export function CameraDialog({ day, days, camera, onClose }: CameraDialogProps) {
  const { t } = useTranslation()
  const others = day.cameraPackages.filter(({ id }) => id !== camera.id)
  const given = { letter: freeLetter(others) ?? '', name: '', ...camera }
  const cardsOf = (letter: string | undefined) =>
    day.cards.filter((card) => letter && card.cameraLetter?.toUpperCase() === letter.toUpperCase())

  const form = useDraft(given, {
    // What is typed for one production must not wait in another one.
    name: `dayCamera:${day.id}`,
    check: ({ letter, name }) => ({
      letter: !isCameraLetter(letter)
        ? t('dataManagement.camera.letterFault', 'One letter from A to Z. S is sound.')
        : others.some((other) => other.letter.toUpperCase() === letter.toUpperCase()) &&
          t('dataManagement.camera.letterTaken', 'Another camera is {letter} already.', {
            letter: letter.toUpperCase(),
          }),
      name: !name.trim() && t('dataManagement.camera.nameFault', 'Write the camera’s name.'),
    }),
    save: (_, whole) => {
      const letter = whole.letter.toUpperCase()
      const name = whole.name.trim()
      const added = newDayCamera(day, letter, name)
      updateShootingDay(day.id, (current) => ({
        ...current,
        cameraPackages: camera.id
          ? current.cameraPackages.map((entry) =>
              entry.id === camera.id ? { ...entry, letter, name } : entry,
            )
          : [...current.cameraPackages, added],
        // Whoever adds a camera has a card of it in their hand.
        cards: camera.id
          ? current.cards.map((card) =>
              camera.letter && card.cameraLetter === camera.letter
                ? { ...card, cameraLetter: letter, cameraName: name }
                : card,
            )
          : [...current.cards, cameraCard(added, daysForReels(days, current))],
      }))
    },
  })
  const remove = () => {
    updateShootingDay(day.id, (current) => ({
      ...current,
      cameraPackages: current.cameraPackages.filter(({ id }) => id !== camera.id),
      cards: current.cards.filter((card) => card.cameraLetter !== camera.letter),
    }))
    onClose()
  }
  const hasCards = cardsOf(camera.letter).length > 0
  return (
    <FormDialog
      form={form}
      title={
        camera.id ? t('dataManagement.camera.form', 'Camera') : t('dataManagement.camera.add', 'Add camera')
      }
      width={440}
      summary={
        camera.id && (
          <Button
            variant="quiet"
            disabledReason={
              hasCards ? t('dataManagement.camera.hasCards', 'Remove its cards first.') : undefined
            }
            onClick={remove}
          >
            {t('dataManagement.camera.remove', 'Remove camera')}
          </Button>
        )
      }
      onClose={onClose}
    >
      <div className="line camera-fields">
        <TextField
          label={t('dataManagement.camera.letter', 'Letter')}
          maxLength={1}
          autoCapitalize="characters"
          {...form.field('letter')}
        />
        <TextField
          className="grow"
          label={t('dataManagement.camera.name', 'Camera')}
          {...form.field('name')}
        />
      </div>
    </FormDialog>
  )
}
