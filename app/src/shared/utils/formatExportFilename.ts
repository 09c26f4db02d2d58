import { toIsoDay } from './dates'
import { longestFileName, toSafeFileName } from './io/fileName'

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
  const dated = wanted.replaceAll('{date}', toIsoDay()) // sorts by time in every folder, in both languages
  // A long name gives way, so that the date behind it is not cut.
  const room = longestFileName - dated.replaceAll('{projectName}', '').length
  const shortName = [...projectName].slice(0, Math.max(room, 20)).join('').trim()
  return toSafeFileName(
    dated.replaceAll('{projectName}', () => shortName),
    fallback,
  )
}

/** What papers of a project are called, all alike: project, kind, day. The kind is in the language of the paper. */
export const paperFileName = (
  { name = '' }: { name?: string },
  kind: string,
  day: string | undefined = toIsoDay(),
): string =>
  // The project gives way where the whole is too long.
  formatExportFilename(['{projectName}', toSafeFileName(kind, ''), day].filter(Boolean).join('_'), {
    name: toSafeFileName(name, 'kelvora'),
  })

/** The name of an exported document; that of an untitled project begins with the application's. */
export const exportedFileName = (
  format: string | null | undefined,
  { name = '' }: { name?: string },
): string => formatExportFilename(format, { name: toSafeFileName(name, 'kelvora') })
