import type { Translate } from '@/i18n'
import type { PowerSummary } from './powerArithmetic'
import {
  describeDtapLoad,
  describeHotswapLoad,
  describePinLoad,
  type LoadLevel,
  type LoadStatus,
  loadLevel,
} from './powerVerdicts'

export interface PowerStatus {
  text: string
  /** Missing where there is nothing to judge. */
  level?: LoadLevel | 'warning'
  /** What the scale shows. */
  load?: LoadStatus
}

export interface PowerStatuses {
  pinStatus: PowerStatus
  dtapStatus: PowerStatus
  hotswapStatus: PowerStatus
  dtapAvailable: boolean
}

/** What a package's currents mean for its battery, as `PowerCompatibility` shows it. */
export function powerStatuses(
  t: Translate,
  { totalWatts, pins, dtap, hotswap, mount }: PowerSummary,
): PowerStatuses {
  // Before a battery or a plate is chosen nobody knows whether there is a D-Tap.
  const isOpen = !dtap && !mount
  const dtapText =
    isOpen && totalWatts > 0
      ? t('powerSummary.dtapOpen', 'Choose a battery to see what its D-Tap carries.')
      : describeDtapLoad(t, {
          ...dtap,
          allowed: Boolean(dtap) || isOpen,
          hasRating: Boolean(mount),
          bMountCam: mount === 'B-Mount',
        })
  const dtapLevel = dtap ? loadLevel(dtap) : isOpen && totalWatts === 0 ? 'none' : undefined
  return {
    pinStatus: { text: describePinLoad(t, pins), level: loadLevel(pins), load: pins },
    dtapStatus: { text: dtapText, level: dtapLevel, load: dtap },
    hotswapStatus: hotswap ? describeHotswapLoad(t, hotswap) : { text: '' },
    dtapAvailable: Boolean(dtap) || isOpen,
  }
}

export const verdictOf = (t: Translate, level: PowerStatus['level']): string => {
  switch (level) {
    case 'ok':
      return t('powerSummary.compatibility.verdict.ok', 'OK')
    case 'near':
      return t('powerSummary.compatibility.verdict.near', 'Near limit')
    case 'exceeded':
      return t('powerSummary.compatibility.verdict.exceeded', 'Too much')
    case 'none':
      return t('powerSummary.compatibility.verdict.none', 'No load')
    default:
      return t('powerSummary.compatibility.verdict.unknown', 'Unknown')
  }
}
