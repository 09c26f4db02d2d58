import { isRecord } from '@/shared/utils/plain'

const newestVersion = 1

/** The text of a file that other people, and other projects, can read again. */
export const writeSettingsFile = (format: string, settings: object): string =>
  JSON.stringify({ format, version: newestVersion, settings }, null, 2)

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new Error('INVALID_JSON')
  }
}

/** The settings of such a file. Throws an error whose message is a code. */
export function readSettingsFile(format: string, text: string): Record<string, unknown> {
  const file = parseJson(text)
  if (!isRecord(file) || file.format !== format) throw new Error('INVALID_FORMAT')
  const { version, settings } = file
  if (typeof version !== 'number' || !(version >= 1 && version <= newestVersion))
    throw new Error('UNSUPPORTED_VERSION')
  if (!isRecord(settings)) throw new Error('MISSING_SETTINGS')
  return settings
}
