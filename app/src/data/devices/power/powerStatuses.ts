import type { Translate } from '@/i18n'
import { compatibilityText } from '../compatibilityTexts'
import type { Load, PowerSummary } from './powerArithmetic'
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
  level?: LoadLevel | 'partial' | 'warning' | 'misfit'
  /** What the scale shows. */
  load?: LoadStatus
}

export interface PowerStatuses {
  pinStatus: PowerStatus
  dtapStatus: PowerStatus
  hotswapStatus: PowerStatus
  dtapAvailable: boolean
}

/** No load is fine, and none is missing, while a device counts as nothing because nobody knows its draw. */
function judgeLoad(t: Translate, load: Load, text: string): PowerStatus {
  const level = loadLevel(load)
  if (!load.isPartial || (level !== 'ok' && level !== 'none')) return { text, level, load }
  return {
    text:
      level === 'ok' ? text : t('powerSummary.loadUnknown', 'Nobody entered what the devices on it draw.'),
    level: 'partial',
    load,
  }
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
  // Before a battery or a plate is chosen nobody knows whether there is a D-Tap. Those without a mount, such as block
  // batteries, have none.
  const isOpen = !dtap && !mount && !battery
  const dtapText =
    isOpen && totalWatts > 0
      ? t('powerSummary.dtapOpen', 'Choose a battery to see what its D-Tap carries.')
      : describeDtapLoad(t, {
          ...dtap,
          allowed: Boolean(dtap) || isOpen,
          hasRating: Boolean(mount),
          bMountCam: mount === 'B-Mount',
        })
  const pinStatus: PowerStatus =
    battery || !pins.current
      ? judgeLoad(t, pins, describePinLoad(t, pins))
      : { text: t('powerSummary.pinsOpen', 'Choose a battery to see what its pins carry.') }
  return {
    pinStatus,
    dtapStatus: dtap
      ? judgeLoad(t, dtap, dtapText)
      : { text: dtapText, level: isOpen && totalWatts === 0 ? 'none' : undefined },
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
    case 'partial':
      return t('powerSummary.compatibility.verdict.partial', 'Draw unknown')
    case 'unknown':
      return t('powerSummary.compatibility.verdict.unknown', 'No rating')
    default:
      return '–'
  }
}

/** The load in words, with the verdict where it is not simply fine: a paper has no colours to say it. */
export const judgedText = (t: Translate, { text, level }: PowerStatus): string =>
  text && (level === 'near' || level === 'exceeded') ? `${verdictOf(t, level)}: ${text}` : text
