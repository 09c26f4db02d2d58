import { limits, optionalTexts, rule, validator } from '../../recordCheck'

const invalid = (key: string) => `[Validation] User preferences has invalid ${key}`

const optional = (key: string, isValid: (value: unknown) => boolean) =>
  rule(invalid(key), ({ [key]: value }) => value === undefined || isValid(value))

const flag = (key: string) => optional(key, (value) => typeof value === 'boolean')
const amount = (key: string) =>
  optional(key, (value) => typeof value === 'number' && Number.isFinite(value) && value >= 0)
const shortText = (key: string) => optionalTexts([key], invalid(key), limits.name)

const themes: unknown[] = ['light', 'dark', 'pink', 'system']

const validateExportPreferences = validator(
  '[Validation] User preferences exportPreferences is not an object',
  flag('includeProjectNotes'),
  optional('defaultFilenameFormat', (value) => typeof value === 'string'),
)

export const userPreferences = validator(
  '[Validation] User preferences data is not an object',
  optional('theme', (theme) => themes.includes(theme)),
  ...['sidebarCollapsed', 'showAutoBackups', 'undoToastEnabled', 'themeManuallySet'].map(flag),
  ...['autoBackupRetentionHours', 'undoToastDurationMs'].map(amount),
  ...['calendarRegion', 'locale'].map(shortText),
  ({ exportPreferences }) =>
    exportPreferences === undefined ? null : validateExportPreferences(exportPreferences),
)
