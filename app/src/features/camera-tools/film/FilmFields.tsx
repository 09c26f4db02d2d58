/*
 * Edits what the film calculation rests on: the film, the frame rate and the length and shot part
 * of one roll at a time. The setup and the chosen place belong to the parent; edits go up through
 * change, and chooseRoll moves the choice. Rolls are known by their index alone, so adding,
 * removing and undoing all work with places in the list.
 */
import { Plus } from 'lucide-react'
import { memo } from 'react'
import { millimetres } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { readNumber } from '@/shared/utils/readAmount'
import { NumberField } from '../kit'
import { FilmField } from './FilmField'
import { type FilmSetup, frameRateLimits, longestRollMm, mostRolls, newRoll, type Roll } from './filmSetup'
import { useFilmTexts } from './useFilmTexts'
import './FilmFields.css'

interface FilmFieldsProps extends Pick<FilmSetup, 'film' | 'frameRate' | 'rolls'> {
  /**
   * The function form gets the setup as it is when the update runs. Edits to rolls use it because
   * the undo button can be pressed long after the render that made it.
   */
  change: (update: Partial<FilmSetup> | ((before: FilmSetup) => Partial<FilmSetup>)) => void
  roll: number
  chooseRoll: (roll: number) => void
}

export const FilmFields = memo(function FilmFields({
  film,
  frameRate,
  rolls,
  change,
  roll: place,
  chooseRoll,
}: FilmFieldsProps) {
  const { t, locale } = useTranslation()
  const { unit } = useFilmTexts()
  // Undefined when the list is empty, as the parent then passes -1; the roll's heading and fields
  // are left out.
  const roll = rolls[place]
  const changeRoll = (fields: Partial<Roll>) =>
    change((before) => ({
      rolls: before.rolls.map((other, index) => (index === place ? { ...other, ...fields } : other)),
    }))
  const removeRoll = () => {
    change((before) => ({ rolls: before.rolls.filter((_, index) => index !== place) }))
    showToast({
      message: t('filmLength.rollRemoved', 'Roll {number} removed', { number: place + 1 }),
      action: {
        label: t('actions.undo', 'Undo'),
        // roll and place are those of the render in which the roll was removed, so undo puts the
        // same figures back at the same index: roll 2 of 3 returns between the other two.
        onClick: () => roll && change((before) => ({ rolls: before.rolls.toSpliced(place, 0, roll) })),
      },
    })
  }
  // Rolls are kept in millimetres whatever unit is shown, so a change of units leaves the setup
  // alone. A field showing 400 ft stands for 400 × millimetres.ft.
  const lengthField = (mm: number | null, set: (mm: number | null) => void) => ({
    unit,
    read: (text: string) => readNumber(text, locale),
    min: 0,
    max: Math.floor(longestRollMm / millimetres[unit]),
    step: 10,
    value: mm === null ? null : mm / millimetres[unit],
    // An emptied field stays null and doesn't become 0, which would be a length of its own.
    onChange: (value: number | null) => set(value === null ? null : value * millimetres[unit]),
  })
  return (
    <>
      <FilmField value={film} change={change} />
      <NumberField
        label={t('filmLength.frameRate', 'Frame rate')}
        unit="fps"
        min={frameRateLimits[0]}
        max={frameRateLimits[1]}
        value={frameRate}
        onChange={(rate) => change({ frameRate: rate })}
      />
      <hr />
      {roll && (
        <>
          <h2>{t('filmLength.roll', 'Roll {number}', { number: place + 1 })}</h2>
          <div className="pair">
            <NumberField
              label={t('filmLength.rollLength', 'Length')}
              {...lengthField(roll.lengthMm, (lengthMm) => changeRoll({ lengthMm }))}
            />
            <NumberField
              label={t('filmLength.shot', 'Shot')}
              {...lengthField(roll.shotMm, (shotMm) => changeRoll({ shotMm }))}
              error={
                (roll.shotMm ?? 0) > (roll.lengthMm ?? longestRollMm) &&
                t('filmLength.moreThanRoll', 'More than the roll has')
              }
            />
          </div>
        </>
      )}
      <div className="roll-buttons">
        {rolls.length < mostRolls && (
          <Button
            variant="quiet"
            icon={Plus}
            onClick={() => {
              // A new roll is mostly as long as the last one.
              change((before) => ({
                rolls: [
                  ...before.rolls,
                  { lengthMm: before.rolls.at(-1)?.lengthMm ?? newRoll.lengthMm, shotMm: 0 },
                ],
              }))
              // The new roll goes to the end, so its index is the length before it was added: with
              // two rolls, 2 is the third.
              chooseRoll(rolls.length)
            }}
          >
            {t('filmLength.anotherRoll', 'Another roll')}
          </Button>
        )}
        {rolls.length > 1 && (
          <DeleteButton
            label={t('filmLength.removeRoll', 'Remove roll {number}', { number: place + 1 })}
            onDelete={removeRoll}
          />
        )}
      </div>
    </>
  )
})
