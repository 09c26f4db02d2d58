/*
 * Turns the power statuses of a package into tiles, one for the battery's pins and one for its
 * D-Tap. Each tile gets a look, a verdict, a scale and a text from its status, and a link to the
 * device library where a rating is not known. A battery that does not fit takes over the first
 * tile and leaves out the second. Nothing is calculated from the package here: levels and loads
 * come in with the statuses.
 */
import { Link } from 'react-router'
import { type PowerStatus, type PowerStatuses, verdictOf } from '@/data/devices'
import type { Translate } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { PowerTile } from '../PowerTile'
import { Scale } from '../Scale'
import './PowerCompatibility.css'

/**
 * Every status may be left out. It then counts as one without text or level, so its tile still
 * shows, with the look for unknown.
 */
interface PowerCompatibilityProps extends Partial<PowerStatuses> {
  t: Translate
  /** False where the battery plate has no D-Tap. */
  dtapAvailable?: boolean
  hidden?: boolean
  /** Id of the battery in the device library, where a rating that nobody knows can be entered. */
  batteryId?: string
  /** Name by which the walkthrough points at the tiles. */
  anchor?: string
}

/**
 * Levels of a status on the left, looks of a tile on the right. Too much current and a battery
 * that does not fit share one look.
 */
const looks = { ok: 'ok', near: 'near', exceeded: 'over', misfit: 'over' } as const

/**
 * The cast lets any level be looked up. Those without an entry, such as `none`, `warning` or a
 * missing one, give undefined and so end as `unknown`.
 */
const lookOf = (level: PowerStatus['level']) => looks[level as keyof typeof looks] ?? 'unknown'

const nothing: PowerStatus = { text: '' }

/** Whether battery pins and D-Tap carry what the package draws. */
export function PowerCompatibility({
  t,
  pinStatus = nothing,
  dtapStatus = nothing,
  hotswapStatus = nothing,
  dtapAvailable = true,
  hidden = false,
  batteryId,
  anchor,
}: PowerCompatibilityProps) {
  if (hidden) return null
  // With the anchor `power`, the group gets `power` and the pins get `power:pins`. Without an
  // anchor the result is empty, and spreading it adds no attribute.
  const anchorOf = (part?: string) => anchor && { 'data-cursor-anchor': part ? `${anchor}:${part}` : anchor }
  // A scale needs a limit to measure against. A current that is not known is drawn as 0.
  const scaleOf = ({ load }: PowerStatus) =>
    load?.limit && <Scale value={load.current ?? 0} limit={load.limit} unit="A" />
  // Both conditions count: a rating that is known needs no link, and without an id there is no
  // page to lead to. The id is encoded because it becomes one part of the path, where a slash in
  // it would split it.
  const enterRating = ({ level }: PowerStatus) =>
    level === 'unknown' &&
    batteryId && (
      <Link className="enter-rating" to={`/device-library/${encodeURIComponent(batteryId)}`}>
        {t('powerSummary.enterRating', 'Enter it in the device library')}
      </Link>
    )
  // Where the battery does not fit, the first tile speaks of the battery as a whole, so its
  // caption changes and the D-Tap has nothing to add.
  const isMisfit = pinStatus.level === 'misfit'
  return (
    // biome-ignore lint/a11y/useSemanticElements: these are results, not fields of a form
    <div
      role="group"
      aria-label={t('powerSummary.compatibility.heading', 'Power compatibility')}
      className={classNames('power-tiles', isMisfit && 'is-misfit')}
      aria-live="polite"
      {...anchorOf()}
    >
      <div {...anchorOf('pins')}>
        <PowerTile
          caption={
            isMisfit
              ? t('cameraPackage.battery', 'Battery')
              : t('powerSummary.compatibility.pinsLabel', 'Pins')
          }
          level={lookOf(pinStatus.level)}
          verdict={verdictOf(t, pinStatus.level)}
          scale={scaleOf(pinStatus)}
        >
          {pinStatus.text}
          {enterRating(pinStatus)}
          {hotswapStatus.level === 'warning' && <b className="block">{hotswapStatus.text}</b>}
        </PowerTile>
      </div>
      {!isMisfit && (
        <div {...anchorOf('dtap')}>
          {dtapAvailable ? (
            <PowerTile
              caption={t('powerSummary.compatibility.dtapLabel', 'D-Tap')}
              level={lookOf(dtapStatus.level)}
              verdict={verdictOf(t, dtapStatus.level)}
              scale={scaleOf(dtapStatus)}
            >
              {dtapStatus.text}
              {enterRating(dtapStatus)}
            </PowerTile>
          ) : (
            <PowerTile
              caption={t('powerSummary.compatibility.dtapLabel', 'D-Tap')}
              level="unknown"
              verdict={t('powerSummary.compatibility.verdict.unavailable', 'Not available')}
            >
              {t('powerSummary.compatibility.unavailableHint', 'Not available on this battery plate.')}
            </PowerTile>
          )}
        </div>
      )}
    </div>
  )
}
