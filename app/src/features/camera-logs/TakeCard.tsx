/*
 * Draws one take as a list item with three separate targets: the circle, the large button that
 * opens the take, and the menu for those who can edit. It holds no state and reports each press
 * with the whole row. Being memoised, a card renders again only when one of its props or the
 * language context changes, so callers should keep the row object and the callbacks stable.
 */
import { Ellipsis } from 'lucide-react'
import { memo } from 'react'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { CircleButton } from './CircleButton'
import type { TakeActions } from './DayOfTakes'
import { DoubledMark } from './DoubledMark'
import './TakeCard.css'

interface TakeCardProps extends TakeActions {
  row: CameraLogRow
  isNew: boolean
  /** Another take has its number. */
  isDoubled: boolean
}

/** A take on phones: what the slate says, below it how it was shot. */
export const TakeCard = memo(function TakeCard({
  row,
  isNew,
  isDoubled,
  canEdit,
  onOpen,
  onCircle,
  onMenu,
}: TakeCardProps) {
  const { t } = useTranslation()
  const { scene, slate, take, lens, tStop, filter, nd, frameRate, clip, notes } = row
  // An empty value still gets its place, filled with a dash, so the three captions are there on
  // each card.
  const cells = [
    [t('cameraLogs.columns.scene', 'Scene'), scene],
    [t('cameraLogs.columns.slate', 'Slate'), slate],
    [t('cameraLogs.columns.take', 'Take'), take],
  ]
  // Bare values get their unit, and values that already carry one stay as typed: "2.8" becomes
  // "T2.8" while "t2.8" is kept, and "23,976" becomes "23,976 fps" while "24 fps" is kept. Empty
  // entries drop out before joining, so no separator is left hanging.
  const details = [
    lens,
    tStop && (/^t/i.test(tStop) ? tStop : `T${tStop}`),
    filter,
    nd,
    frameRate && (/^[\d.,]+$/.test(frameRate) ? `${frameRate} fps` : frameRate),
    clip,
  ]
  return (
    <li className={classNames('take-card', isNew && 'is-new')}>
      <CircleButton {...{ row, canEdit, onCircle }} />
      <button type="button" className="open" onClick={() => onOpen(row)}>
        <span className="slate">
          {cells.map(([caption, value]) => (
            <span key={caption}>
              <small className="caps">{caption}</small> <b className="clip">{value || '–'}</b>
            </span>
          ))}
        </span>
        {details.some(Boolean) && (
          <small className="secondary narrow clip">{details.filter(Boolean).join(' · ')}</small>
        )}
        {isDoubled && (
          <span>
            <DoubledMark />
          </span>
        )}
        {notes && <small className="secondary notes">{notes}</small>}
      </button>
      {canEdit && (
        <IconButton
          icon={Ellipsis}
          label={t('cameraLogs.more', 'More for take {take}', { take: take ?? '' })}
          onClick={({ currentTarget }) => onMenu(row, currentTarget)}
        />
      )}
    </li>
  )
})
