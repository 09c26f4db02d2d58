import type { Translate } from '@/i18n'
import { fillPlaceholders } from '@/i18n/lookup'
import { getFormattingLocale, numberFormat } from '@/shared/utils/numberFormat'

/** The share of its limit from which on a load counts as near it. */
const nearShare = 0.8

export interface LoadStatus {
  current?: number | null
  limit?: number | null
}

export interface DtapStatus extends LoadStatus {
  /** Whether the battery states a limit for its D-Tap. */
  hasRating: boolean
  /** Whether plate and battery have a D-Tap at all. */
  allowed: boolean
  bMountCam: boolean
}

export type LoadLevel = 'none' | 'unknown' | 'ok' | 'near' | 'exceeded'

const finite = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : 0)

/** How a load stands to its limit. Sums such as 3.6 + 4.4 must not pass a limit by a rounding error. */
export function loadLevel(status: LoadStatus): LoadLevel {
  const [current, limit] = [status.current, status.limit].map((value) =>
    Number(finite(value).toPrecision(12)),
  )
  if (!current || current <= 0) return 'none'
  if (!limit || limit <= 0) return 'unknown'
  if (current > limit) return 'exceeded'
  return current >= Number((nearShare * limit).toPrecision(12)) ? 'near' : 'ok'
}

const format = (value: number, minimumFractionDigits: number, maximumFractionDigits: number) =>
  numberFormat(getFormattingLocale() ?? 'en', { minimumFractionDigits, maximumFractionDigits }).format(value)

/** "9.0": always one decimal, so that currents stand under each other. */
export const formatCurrent = (amperes: number): string => format(amperes, 1, 1)

/** "107.4", "65": at most one decimal. */
export const formatWatts = (watts: number): string => format(watts, 0, 1)

/** Whole hours and minutes; 1.999 hours are 2 h 0 min. */
export function splitRuntime(hours: number): { hours: number; minutes: number } {
  const minutes = Math.round(hours * 60)
  return { hours: Math.floor(minutes / 60), minutes: minutes % 60 }
}

/** "2 h 25 min" */
export function formatRuntime(runtime: number): string {
  const { hours, minutes } = splitRuntime(runtime)
  return `${hours} h ${minutes} min`
}

/** A current and its limit as they are read, in A. */
export const loadFigures = (status: LoadStatus): { current: string; max: string } => {
  const current = finite(status.current)
  // Rounded down, 10.04 A would read as the very limit that they exceed.
  const isExceeded = loadLevel(status) === 'exceeded'
  const shown = isExceeded ? Math.ceil(Number((current * 10).toPrecision(12))) / 10 : current
  return { current: formatCurrent(shown), max: format(finite(status.limit), 0, 2) }
}

/** What the current through the battery's pins means, in one sentence. */
export function describePinLoad(t: Translate, status: LoadStatus): string {
  const values = loadFigures(status)
  switch (loadLevel(status)) {
    case 'none':
      return t('powerSummary.pinsZero', 'Nothing draws from the battery pins yet.')
    case 'unknown':
      return t(
        'powerSummary.pinsUnknown',
        '{current} A through the battery pins. Their limit is not known.',
        values,
      )
    case 'exceeded':
      return t(
        'powerSummary.pinsExceeded',
        '{current} A, but the battery pins carry {max} A. Take a stronger battery or feed a device from elsewhere.',
        values,
      )
    case 'near':
      return t('powerSummary.pinsNear', '{current} A of {max} A through the battery pins.', values)
    case 'ok':
      return t('powerSummary.pinsOk', '{current} A of {max} A through the battery pins.', values)
  }
}

/** What the current from the battery's D-Tap means, in one sentence. */
export function describeDtapLoad(t: Translate, status: DtapStatus): string {
  const values = loadFigures(status)
  const unknown = () =>
    t('powerSummary.dtapUnknown', '{current} A from the battery’s D-Tap. Its limit is not known.', values)
  if (!status.allowed) {
    if (status.bMountCam) {
      return t(
        'powerSummary.dtapUnavailableBMount',
        'No D-Tap is used on a B-Mount. Feed accessories from the camera or the plate.',
      )
    }
    return status.hasRating
      ? t('powerSummary.dtapUnavailable', 'The D-Tap cannot be used with this battery plate.')
      : unknown()
  }
  switch (loadLevel(status)) {
    case 'none':
      return t('powerSummary.dtapZero', 'Nothing draws from the battery’s D-Tap yet.')
    case 'unknown':
      return unknown()
    case 'exceeded':
      return t(
        'powerSummary.dtapExceeded',
        '{current} A, but the D-Tap carries {max} A. Feed a device from the camera or the plate.',
        values,
      )
    case 'near':
      return t('powerSummary.dtapNear', '{current} A of {max} A from the battery’s D-Tap.', values)
    case 'ok':
      return t('powerSummary.dtapOk', '{current} A of {max} A from the battery’s D-Tap.', values)
  }
}

/** Whether the hot-swap plate carries the package; only a warning is worth showing. */
export function describeHotswapLoad(t: Translate, status: LoadStatus): { text: string; level?: 'warning' } {
  return loadLevel(status) === 'exceeded'
    ? {
        text: t(
          'powerSummary.hotswapExceeded',
          'The hot-swap plate carries {max} A only.',
          loadFigures(status),
        ),
        level: 'warning',
      }
    : { text: '' }
}

/** Names the devices that a total leaves out, and those whose figures nobody has confirmed. */
export function describeFigures(
  t: Translate,
  { unknownDraws, estimated }: { unknownDraws: readonly string[]; estimated: readonly string[] },
): { missing: string; estimated: string } {
  const list = (names: readonly string[]) => [...new Set(names)].join(', ')
  return {
    missing: unknownDraws.length
      ? t('powerSummary.drawUnknown', 'without {devices}: draw unknown', { devices: list(unknownDraws) })
      : '',
    estimated: estimated.length
      ? t('powerSummary.estimated', 'Estimated figures: {devices}', { devices: list(estimated) })
      : '',
  }
}

export interface RuntimeSummaryInput {
  summaryPrompt?: string
  totalWatt?: number
  battery?: string
  /** Infinity where the battery never runs out. */
  runtimeHoursValue?: number | null
  needBatterySummary?: string
  batteryLabelText?: string
  unnamedBatteryLabel?: string
  /** A text with {battery}, {runtime} and {count}. */
  runtimeSummaryTemplate: string
  /** A text with {battery}. */
  unlimitedSummaryTemplate: string
  batteriesNeededValue?: number | null
}

/** How long the battery lasts, in one sentence; else what is missing to know it. */
export function buildBatteryRuntimeSummary({
  summaryPrompt = '',
  totalWatt,
  battery,
  runtimeHoursValue: runtime,
  needBatterySummary,
  batteryLabelText = '',
  unnamedBatteryLabel = '',
  runtimeSummaryTemplate,
  unlimitedSummaryTemplate,
  batteriesNeededValue,
}: RuntimeSummaryInput): string {
  if (finite(totalWatt) <= 0) return summaryPrompt
  if (!battery || !runtime) return needBatterySummary || summaryPrompt
  const label = [batteryLabelText, battery.trim() || unnamedBatteryLabel].filter(Boolean).join(' ')
  return Number.isFinite(runtime)
    ? fillPlaceholders(runtimeSummaryTemplate, {
        battery: label,
        runtime: formatRuntime(runtime),
        count: batteriesNeededValue ? String(batteriesNeededValue) : '',
      })
    : fillPlaceholders(unlimitedSummaryTemplate, { battery: label })
}
