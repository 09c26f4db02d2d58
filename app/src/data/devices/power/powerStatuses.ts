import type { Translate } from '@/i18n'
import { compatibilityText } from '../compatibilityTexts'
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
  level?: LoadLevel | 'warning' | 'misfit'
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
  { totalWatts, pins, dtap, hotswap, mount, battery }: PowerSummary,
): PowerStatuses {
  if (battery?.misfits !== undefined) {
    const text = compatibilityText(t, 'compatibility.package.batteryMount', {
      battery: battery.name,
      plate: battery.misfits,
    })
    return {
      pinStatus: { text, level: 'misfit' },
      dtapStatus: { text: '', level: 'misfit' },
      hotswapStatus: { text: '' },
      dtapAvailable: false,
    }
  }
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
  const pinStatus: PowerStatus =
    battery || !pins.current
      ? { text: describePinLoad(t, pins), level: loadLevel(pins), load: pins }
      : { text: t('powerSummary.pinsOpen', 'Choose a battery to see what its pins carry.') }
  return {
    pinStatus,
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
    case 'misfit':
      return t('powerSummary.compatibility.verdict.misfit', 'Does not fit')
    case 'unknown':
      return t('powerSummary.compatibility.verdict.unknown', 'No rating')
    default:
      return '–'
  }
}
