import { toIsoDay } from './dates'
import { toSafeFileName } from './io/fileName'

export const defaultFilenameFormat = '{projectName}_{date}'

/** The name of an exported file, without its extension; a project without a name gives the fallback. */
export function formatExportFilename(
  format: string | null | undefined,
  project: { name?: string } | null | undefined,
  { fallback = 'kelvora' }: { fallback?: string } = {},
): string {
  const projectName = toSafeFileName(project?.name ?? '', '')
  if (!projectName) return fallback
  const filled = (format?.trim() || defaultFilenameFormat)
    .replaceAll('{date}', toIsoDay()) // sorts by time in every folder, in both languages
    .replaceAll('{projectName}', () => projectName)
  return toSafeFileName(filled, fallback)
}
