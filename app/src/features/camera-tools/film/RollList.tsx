/*
 * Lists the rolls as buttons with a picture, the time and the footage left on each, and adds the
 * totals when there is more than one roll. leftOf works out the figures from the film and frame
 * rate; pressing a button reports the roll's index to the parent, which holds the choice.
 */
import { memo } from 'react'
import { runningTime } from '@/data/camera-optics'
import { useTranslation } from '@/i18n'
import { type FilmSetup, leftOf } from './filmSetup'
import { useFilmTexts } from './useFilmTexts'
import './RollList.css'

/** A roll seen from the side: what is wound on it grows with the area, not with the radius. */
function RollPicture({ share }: { share: number }) {
  // Both radii are in units of the 78 wide view box. A share of 0.5 gives √(121 + 0.5 × 1323),
  // about 28, and not the 24.5 halfway between them; 0 gives the bare core and 1 the full roll.
  const core = 11
  const full = 38
  return (
    <svg viewBox="0 0 78 78" aria-hidden="true">
      <circle className="empty" cx="39" cy="39" r={full} />
      <circle className="film" cx="39" cy="39" r={Math.sqrt(core ** 2 + share * (full ** 2 - core ** 2))} />
      <circle className="core" cx="39" cy="39" r={core} />
    </svg>
  )
}

interface RollListProps extends Pick<FilmSetup, 'film' | 'frameRate' | 'rolls'> {
  chosen: number
  choose: (roll: number) => void
}

/** What is left of each roll, and in all. */
export const RollList = memo(function RollList({ film, frameRate, rolls, chosen, choose }: RollListProps) {
  const { t } = useTranslation()
  const { footage } = useFilmTexts()
  // A roll whose figures can't be worked out stays in the list as null, so that each index still
  // matches its roll. It shows a dash, whereas less than a second left reads as empty.
  const left = rolls.map((roll) => leftOf(roll, { film, frameRate }))
  // Null rolls add 0, so the totals cover the rolls with usable figures.
  const sum = (of: 'seconds' | 'leftMm') => left.reduce((total, roll) => total + (roll?.[of] ?? 0), 0)
  return (
    <div className="film-rolls">
      {left.map((roll, index) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a roll is called by its place
          key={index}
          type="button"
          aria-pressed={index === chosen}
          onClick={() => choose(index)}
        >
          <RollPicture share={roll?.share ?? 0} />
          <span>
            {t('filmLength.roll', 'Roll {number}', { number: index + 1 })}
            <b>
              {!roll ? '–' : roll.seconds < 1 ? t('filmLength.empty', 'Empty') : runningTime(roll.seconds)}
            </b>
          </span>
          {roll && <small>{footage(roll.leftMm)}</small>}
        </button>
      ))}
      {left.length > 1 && (
        <p>
          {t('filmLength.leftInAll', 'Left in all')}
          <b>
            {runningTime(sum('seconds'))}, {footage(sum('leftMm'))}
          </b>
        </p>
      )}
    </div>
  )
})
