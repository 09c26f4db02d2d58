/*
 * Translates the currents of a power summary into a text, a level and a load for pins, D-Tap and
 * hot-swap plate, and gives the short verdict for a level.
 */
import {
  describeDtapLoad,
  describeHotswapLoad,
  describePinLoad,
  type LoadLevel,
  type LoadStatus,
  loadLevel,
  type PowerSummary,
} from '@/data/devices'
import type { Translate } from '@/i18n'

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
export function powerStatuses(t: Translate, { pins, dtap, hotswap, mount }: PowerSummary): PowerStatuses {
  // Without a D-Tap the spread adds nothing, and `allowed` is false, so the text can still be
  // made.
  const dtapText = describeDtapLoad(t, {
    ...dtap,
    allowed: Boolean(dtap),
    hasRating: Boolean(mount),
    bMountCam: mount === 'B-Mount',
  })
  // A `V-Mount` without D-Tap figures gives `dtapAvailable` false; with no mount at all it is
  // true. Without a hot-swap plate its text is empty and its level missing, so no warning shows.
  return {
    pinStatus: { text: describePinLoad(t, pins), level: loadLevel(pins), load: pins },
    dtapStatus: { text: dtapText, level: dtap && loadLevel(dtap), load: dtap },
    hotswapStatus: hotswap ? describeHotswapLoad(t, hotswap) : { text: '' },
    // Before a plate is chosen nobody knows.
    dtapAvailable: Boolean(dtap) || !mount,
  }
}

/**
 * A missing level, as the D-Tap has without figures, ends at the default.
 */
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
