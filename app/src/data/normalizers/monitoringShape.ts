/*
 * Turns whatever is stored as monitoring requirements into one complete set: a list of surfaces,
 * settings for four surfaces and a list for video distribution. `normalizeMonitoring` has three
 * paths: a value that is no record gives the defaults, the older layout is converted by copying
 * its one set of settings to all four surfaces, and anything else is read surface by surface.
 * Settings are built anew on each call, so no two surfaces share a list that could be changed
 * through one of them. The test for the older layout and its conversion are exported, because the
 * project code runs them on packages too.
 */
import { isRecord } from '@/shared/utils/plain'
import {
  exactly,
  list,
  numberOrNull,
  oneOrMoreTexts,
  record,
  text,
  texts,
  withFields,
} from '@/shared/utils/shape'
import type { LogOutput, Monitoring, MonitorSurfaceSettings } from '@/types'

/**
 * Places that each surface with a log output accepts. 'monitor' is kept for videoTransmission but
 * read as null for onboard.
 */
const lutLocations = { onboard: ['onboard'], videoTransmission: ['transmitter', 'receiver', 'monitor'] }

/**
 * The patterns are tested one by one, so "On-Board + EVF" gives both surfaces, in the order of
 * this table and not of the text.
 */
const surfaceNames: readonly (readonly [RegExp, string])[] = [
  [/viewfinder|\bevf\b/i, 'viewfinder'],
  [/on.?board/i, 'onboard'],
  [/built.?in/i, 'builtInMonitor'],
]

const surfacesOfConfiguration = (configuration: unknown): string[] =>
  surfaceNames.filter(([pattern]) => pattern.test(text(configuration))).map(([, surface]) => surface)

const buildSurface = (): MonitorSurfaceSettings => ({
  cleanFeed: false,
  surroundView: false,
  statusComponentsMode: '',
  statusComponents: [],
  statusComponentOptions: [],
  frameguides: [],
  aspectMaskOpacity: '',
  scopes: [],
  peaking: false,
  exposureAid: '',
  falseColorType: '',
  zebra: { threshold: null, range: null },
})

const logOff = (): LogOutput => ({ enabled: false, lutLocation: null })

export const buildDefaultMonitoring = (): Monitoring => ({
  surfaces: [],
  viewfinder: buildSurface(),
  onboard: { ...buildSurface(), logOut: logOff() },
  builtInMonitor: buildSurface(),
  videoTransmission: { ...buildSurface(), logOut: logOff() },
  videoDistribution: [],
})

function surfaceFields(value: Record<string, unknown>): MonitorSurfaceSettings {
  const zebra = record(value.zebra)
  return {
    cleanFeed: Boolean(value.cleanFeed),
    surroundView: Boolean(value.surroundView),
    statusComponentsMode: text(value.statusComponentsMode),
    statusComponents: texts(value.statusComponents),
    statusComponentOptions: texts(value.statusComponentOptions),
    frameguides: texts(value.frameguides),
    aspectMaskOpacity: text(value.aspectMaskOpacity),
    scopes: texts(value.scopes),
    peaking: Boolean(value.peaking),
    exposureAid: text(value.exposureAid),
    falseColorType: text(value.falseColorType),
    zebra: exactly(value.zebra, {
      threshold: numberOrNull(zebra.threshold),
      range: numberOrNull(zebra.range),
    }),
  }
}

/**
 * The fallback is handed out as it is, not copied, so callers pass a fresh `buildSurface()`.
 */
export const normalizeMonitorSurfaceSettings = (
  value: unknown,
  fallback: MonitorSurfaceSettings,
): MonitorSurfaceSettings => (isRecord(value) ? exactly(value, surfaceFields(value)) : fallback)

/**
 * An unknown location does not switch the output off: `{ enabled: true, lutLocation: 'attic' }`
 * becomes enabled with a null location.
 */
function normalizeSurfaceWithLog(
  value: unknown,
  surface: keyof typeof lutLocations,
): MonitorSurfaceSettings & { logOut: LogOutput } {
  if (!isRecord(value)) return { ...buildSurface(), logOut: logOff() }
  const logOut = record(value.logOut)
  const location = text(logOut.lutLocation)
  return exactly(value, {
    ...surfaceFields(value),
    logOut: exactly(value.logOut, {
      enabled: Boolean(logOut.enabled),
      lutLocation: lutLocations[surface].includes(location) ? location : null,
    }),
  })
}

/**
 * A record under one of these keys marks the current layout, even where the list of surfaces is
 * absent.
 */
const surfaceKeys = ['viewfinder', 'onboard', 'builtInMonitor', 'videoTransmission']
const legacyKeys = ['configuration', 'viewfinderSettings', 'frameguides', 'aspectMaskOpacity']

/** The older layout has one set of settings for all surfaces. */
export const isLegacyMonitoring = (value: unknown): boolean =>
  isRecord(value) &&
  !Array.isArray(value.surfaces) &&
  !surfaceKeys.some((key) => isRecord(value[key])) &&
  legacyKeys.some((key) => value[key] !== undefined)

const scopeNames = ['waveform', 'vectorscope', 'histogram', 'parade']

function surfaceOfLegacy(legacy: Record<string, unknown>): MonitorSurfaceSettings {
  const surface = buildSurface()
  for (const setting of texts(legacy.viewfinderSettings)) {
    const name = setting.toLowerCase()
    const scope = scopeNames.find((other) => name.includes(other))
    // The first match wins, so the order of the branches counts: a setting that names both "clean"
    // and "waveform" only sets the clean feed. Of several exposure aids the last one in the list
    // stays. What matches nothing is kept in its original spelling as a status component.
    if (name.includes('clean')) surface.cleanFeed = true
    else if (name.includes('surround')) surface.surroundView = true
    else if (name.includes('peaking')) surface.peaking = true
    else if (/false ?colou?r/.test(name)) surface.exposureAid = 'falseColor'
    else if (name.includes('zebra')) surface.exposureAid = 'zebra'
    else if (scope) surface.scopes.push(scope)
    else surface.statusComponents.push(setting)
  }
  // The copy gives each of the four surfaces a list of its own.
  surface.frameguides = oneOrMoreTexts(legacy.frameguides).slice()
  // An opacity stored as the number 80 becomes '80', and 0 stays '0', since `??` replaces only
  // null and undefined.
  surface.aspectMaskOpacity = String(legacy.aspectMaskOpacity ?? '')
  return surface
}

export function convertLegacyMonitoring(value: unknown): Monitoring {
  const legacy = record(value)
  return {
    surfaces: surfacesOfConfiguration(legacy.configuration),
    viewfinder: surfaceOfLegacy(legacy),
    onboard: { ...surfaceOfLegacy(legacy), logOut: logOff() },
    builtInMonitor: surfaceOfLegacy(legacy),
    videoTransmission: { ...surfaceOfLegacy(legacy), logOut: logOff() },
    videoDistribution: list<string>(legacy.videoDistribution).slice(),
  }
}

/** The one shape in which screens, papers and rules read a package's monitoring requirements. */
export function normalizeMonitoring(value: unknown): Monitoring {
  if (!isRecord(value)) return buildDefaultMonitoring()
  // Has to come before the general path, which does not look at `viewfinderSettings` and would
  // leave the surfaces at their defaults.
  if (isLegacyMonitoring(value)) return convertLegacyMonitoring(value)
  // A record with surface settings but no list of surfaces still gets one from its configuration:
  // "EVF" gives ['viewfinder'].
  return withFields(value as unknown as Monitoring, {
    surfaces: Array.isArray(value.surfaces)
      ? texts(value.surfaces)
      : surfacesOfConfiguration(value.configuration),
    viewfinder: normalizeMonitorSurfaceSettings(value.viewfinder, buildSurface()),
    onboard: normalizeSurfaceWithLog(value.onboard, 'onboard'),
    builtInMonitor: normalizeMonitorSurfaceSettings(value.builtInMonitor, buildSurface()),
    videoTransmission: normalizeSurfaceWithLog(value.videoTransmission, 'videoTransmission'),
    videoDistribution: texts(value.videoDistribution),
  })
}
