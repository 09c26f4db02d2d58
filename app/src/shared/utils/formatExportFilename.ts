import { toIsoDay } from './dates'
import { toSafeFileName } from './io/fileName'

export const defaultFilenameFormat = '{projectName}_{date}'

/** The name of an exported file, without its extension; where a project lacks the name it asks for, the fallback. */
export function formatExportFilename(
  format: string | null | undefined,
  project: { name?: string } | null | undefined,
  { fallback = 'kelvora' }: { fallback?: string } = {},
): string {
  const projectName = toSafeFileName(project?.name ?? '', '')
  const wanted = format?.trim() || defaultFilenameFormat
  if (!projectName && wanted.includes('{projectName}')) return fallback
  const filled = wanted
    .replaceAll('{date}', toIsoDay()) // sorts by time in every folder, in both languages
    .replaceAll('{projectName}', () => projectName)
  return toSafeFileName(filled, fallback)
}
