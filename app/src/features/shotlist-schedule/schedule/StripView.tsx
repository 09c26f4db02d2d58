/*
 * Draws one strip as a button: either a block with its icon and rounded minutes, or a scene with
 * its heading, pages, cast and length. A strip in a day comes with a top and a height and is
 * placed by them, while a waiting one has neither and follows the flow of its list. The memo
 * around it compares strips by content, since the planner builds new ones for a changed day.
 */
import { TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import { shallow } from 'zustand/shallow'
import { stripOf } from '@/data/preproduction'
import { useTranslation } from '@/i18n'
import { StatusMark } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { pagesText } from '../script/pagesOf'
import { SceneTag } from '../shell/SceneTag'
import { isSameStrip, type Strip } from './scheduleDays'
import { aboutText, blockIcons, blockName } from './scheduleWords'
import './StripView.css'

/** Pixels: a lower one has room for small words only. */
const shortStrip = 24
/** Pixels: a lower one has room for one line only. */
const lowStrip = 39

interface StripViewProps {
  strip: Strip
  isChosen: boolean
  /** Has to be the same function for all strips, so that a change draws only those that it concerns. */
  onOpen: (strip: Strip, button: Element) => void
  /** Where the strip stands in its day. */
  top?: number
  /**
   * Comes together with top. Without it a strip counts as neither low nor short.
   */
  height?: number
}

/** A scene on its colour, or a block between scenes. */
export const StripView = memo(SceneStrip, (before, after) => {
  // The other props are compared by identity, the strip by what it holds. A click may therefore
  // hand over the strip of an earlier drawing, which is equal in content but not the same object.
  const { strip, ...rest } = before
  const { strip: next, ...others } = after
  return shallow(rest, others) && isSameStrip(strip, next)
})

function SceneStrip({ strip, isChosen, onOpen, top, height }: StripViewProps) {
  const { t, tPlural } = useTranslation()
  const { scene, shots, isBlock, castNames, absent, totalMins, isEstimated, eighths } = strip
  // Everything below relies on at least one shot: a block takes its name from it, and every() on
  // an empty list would call the strip done.
  const [first] = shots
  if (!first) return null
  // Tested against undefined, because 0 is a valid top.
  const style = top === undefined ? undefined : { top, height }
  if (isBlock) {
    // Both a missing type and one without an icon of its own end up with the icon for other
    // blocks.
    const Icon = blockIcons[first.padding_type ?? 'other'] ?? blockIcons.other
    return (
      <button
        type="button"
        data-strip={strip.id}
        className={classNames('scene-strip is-block', isChosen && 'is-chosen')}
        style={style}
        onClick={(event) => onOpen(strip, event.currentTarget)}
      >
        {Icon && <Icon />}
        <b className="clip">{blockName(t, first)}</b>
        <small>{Math.round(totalMins)}</small>
      </button>
    )
  }
  const isDone = shots.every(({ shot_status }) => shot_status === 'completed')
  // At 20 pixels a strip is both low and short, at 30 only low, and at 39 neither. Absent names
  // take the place of the whole cast, and an estimated length that of the number of shots.
  return (
    <button
      type="button"
      data-strip={strip.id}
      className={classNames(
        'scene-strip',
        scene && stripOf(scene),
        isChosen && 'is-chosen',
        isDone && 'is-done',
        isEstimated && 'is-estimated',
        height !== undefined && height < lowStrip && 'is-low',
        height !== undefined && height < shortStrip && 'is-short',
      )}
      style={style}
      onClick={(event) => onOpen(strip, event.currentTarget)}
    >
      <span className="head">
        {scene && <SceneTag scene={scene} />}
        <b className="clip">{scene?.heading || t('preproduction.shots.noScene', 'Without a scene')}</b>
        {eighths > 0 && <small>{pagesText(eighths)}</small>}
        {isDone && <StatusMark level="full" />}
      </span>
      {scene?.name && <span className="clip">{scene.name}</span>}
      <span className="foot">
        {absent.length ? (
          <span className="absent clip">
            <TriangleAlert />
            {t('preproduction.schedule.away', '{names} away', { names: absent.join(', ') })}
          </span>
        ) : (
          <span className="clip">{castNames.join(', ')}</span>
        )}
        <span>
          {isEstimated
            ? aboutText(t, totalMins, true)
            : tPlural('preproduction.scene.shots', shots.length, {
                one: '{count} shot',
                other: '{count} shots',
              })}
        </span>
      </span>
    </button>
  )
}
