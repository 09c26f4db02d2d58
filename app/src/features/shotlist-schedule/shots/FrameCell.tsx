/*
 * Draws one button per shot with its first picture, a count of further media and a label that says
 * whether it opens or adds frames; it has no click handler and marks itself with `data-part`.
 */
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { StoredPicture } from '@/shared/components/StoredPicture'
import { classNames } from '@/shared/utils/classNames'
import './FrameCell.css'

/** The first frame of a shot's storyboard, or the way to one. */
export function FrameCell({ shot }: { shot: Shot }) {
  const { t } = useTranslation()
  // Videos are passed over, so a shot that has nothing else is drawn as empty.
  const frame = shot.media_assets?.find(({ type }) => type !== 'video')
  // Videos do count here: one picture and two videos show "+2". Without media this is -1 and
  // nothing is shown.
  const more = (shot.media_assets?.length ?? 0) - 1
  return (
    <button
      type="button"
      tabIndex={-1}
      data-part="frame"
      className={classNames('shot-frame', !frame && 'is-empty')}
      aria-label={
        frame
          ? t('preproduction.frames.open', 'Storyboard of shot {number}', { number: shot.shot_number })
          : t('preproduction.frames.add', 'Add a storyboard frame to shot {number}', {
              number: shot.shot_number,
            })
      }
    >
      {frame && <StoredPicture src={frame.url} alt="" />}
      {more > 0 && <small>+{more}</small>}
    </button>
  )
}
