/*
 * Fills the placeholders of folder names from a context and checks the result as a folder name.
 * Inside, a bad placeholder is thrown, because it is met within a replace callback;
 * resolveFolderName catches it and returns it as a verdict like any other fault. The target path
 * is split first and then resolved segment by segment in the same way.
 */
import { isRecord } from '@/shared/utils/plain'
import { type FolderNameCode, type Verdict, validateFolderName } from './folderNames'

export const placeholders = [
  'date',
  'shootDay',
  'projectName',
  'cameraName',
  'cameraLetter',
  'reelNumber',
] as const
export type Placeholder = (typeof placeholders)[number]

/** What the placeholders of a template stand for. */
export type NamingContext = Readonly<Partial<Record<Placeholder, string | number | boolean | null>>>

/** A folder as it will be made. */
export interface ResolvedFolder {
  name: string
  children?: ResolvedFolder[]
}

class PlaceholderError extends Error {
  readonly code: FolderNameCode
  readonly key: string | undefined

  constructor(code: FolderNameCode, message: string, key?: string) {
    super(message)
    this.code = code
    this.key = key
  }
}

/** "001" */
export const formatReel = (reel: unknown): string => String(reel).padStart(3, '0')

export function resolveTemplatePlaceholder(context: unknown, key: string): string {
  if (!isRecord(context)) throw new PlaceholderError('invalid_context', 'context must be an object')
  // Only own fields count, so a key such as "toString" is missing and not found on the prototype.
  if (!Object.hasOwn(context, key)) throw new PlaceholderError('missing', `context is missing "${key}"`, key)
  const value = context[key] ?? ''
  // Null has become an empty string by now and stays one: padding it would turn an absent reel
  // into "000". NaN and infinite numbers fall through to the error.
  if (typeof value === 'string' || typeof value === 'boolean' || Number.isFinite(value))
    return key === 'reelNumber' && value !== '' ? formatReel(value) : String(value)
  throw new PlaceholderError('invalid', `context.${key} has unsupported type`, key)
}

/**
 * The lazy group keeps two placeholders in one name apart and leaves out the spaces inside the
 * braces.
 */
const placeholderPattern = /\{\{\s*(.*?)\s*\}\}/g

export const placeholdersIn = (name: string): string[] =>
  [...name.matchAll(placeholderPattern)].map(([, key = '']) => key)

export function resolveFolderName(name: string, context: unknown): Verdict<string> {
  try {
    // The check runs on the filled name, so a value with a slash is refused too. The callback's
    // result is inserted as it is, even if it holds "$&".
    return validateFolderName(
      name.replace(placeholderPattern, (_, key: string) => resolveTemplatePlaceholder(context, key)),
    )
  } catch (error) {
    if (!(error instanceof PlaceholderError)) throw error
    return { ok: false, code: error.code, message: error.message }
  }
}

export type SubfolderVerdict =
  | { ok: true; value: string[] }
  | { ok: false; code: FolderNameCode | 'absolute_path' | 'empty_segment'; message: string }

/** The folder on a drive below which those of a day stand; none for the drive itself. */
export function parseTargetSubfolder(path: unknown, context: unknown): SubfolderVerdict {
  if (typeof path !== 'string') return { ok: false, code: 'invalid', message: 'path must be a string' }
  const trimmed = path.trim()
  if (!trimmed) return { ok: true, value: [] }
  // Tested before slashes are cut from the end, or "/" alone would pass as an empty segment.
  if (/^[/\\]/.test(trimmed))
    return { ok: false, code: 'absolute_path', message: 'subfolder path cannot be absolute' }
  const segments = trimmed.replace(/[/\\]+$/, '').split(/[/\\]/)
  if (segments.includes('')) {
    return {
      ok: false,
      code: 'empty_segment',
      message: 'subfolder path has an empty segment (e.g. `//`)',
    }
  }
  const value: string[] = []
  for (const segment of segments) {
    const verdict = resolveFolderName(segment, context)
    if (!verdict.ok) return verdict
    value.push(verdict.value)
  }
  return { ok: true, value }
}
