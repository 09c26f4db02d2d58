import { type PowerStatus, type PowerStatuses, verdictOf } from '@/data/devices'
import type { Translate } from '@/i18n'
import { PowerTile } from '../PowerTile'
import { Scale } from '../Scale'
import './power.css'

interface PowerCompatibilityProps extends Partial<PowerStatuses> {
  t: Translate
  /** False where the battery plate has no D-Tap. */
  dtapAvailable?: boolean
  hidden?: boolean
  /** Name by which the walkthrough points at the tiles. */
  anchor?: string
}

const looks = { ok: 'ok', near: 'near', exceeded: 'over' } as const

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
  anchor,
}: PowerCompatibilityProps) {
  if (hidden) return null
  const anchorOf = (part?: string) => anchor && { 'data-cursor-anchor': part ? `${anchor}:${part}` : anchor }
  const scaleOf = ({ load }: PowerStatus) =>
    load?.limit && <Scale value={load.current ?? 0} limit={load.limit} unit="A" />
  return (
    // biome-ignore lint/a11y/useSemanticElements: these are results, not fields of a form
    <div
      role="group"
      aria-label={t('powerSummary.compatibility.heading', 'Power compatibility')}
      className="power-tiles"
      aria-live="polite"
      {...anchorOf()}
    >
      <div {...anchorOf('pins')}>
        <PowerTile
          caption={t('powerSummary.compatibility.pinsLabel', 'Pins')}
          level={lookOf(pinStatus.level)}
          verdict={verdictOf(t, pinStatus.level)}
          scale={scaleOf(pinStatus)}
        >
          {pinStatus.text}
          {hotswapStatus.level === 'warning' && <b className="block">{hotswapStatus.text}</b>}
        </PowerTile>
      </div>
      <div {...anchorOf('dtap')}>
        {dtapAvailable ? (
          <PowerTile
            caption={t('powerSummary.compatibility.dtapLabel', 'D-Tap')}
            level={lookOf(dtapStatus.level)}
            verdict={verdictOf(t, dtapStatus.level)}
            scale={scaleOf(dtapStatus)}
          >
            {dtapStatus.text}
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
    </div>
  )
}
