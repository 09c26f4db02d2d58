import { parseUrl } from '../parseUrl'

const webSchemes = ['http:', 'https:', 'mailto:', 'tel:', 'sms:']

interface HrefOptions {
  /** Allowed schemes, with or without their colon. */
  protocols?: readonly unknown[]
  /** Lets addresses of this application through, such as "/help". */
  allowRelative?: boolean
}

/** A link from user data or a file, or null when following it could run code or lead elsewhere than it says. */
export function safeExternalHref(
  value: unknown,
  { protocols, allowRelative = false }: HrefOptions = {},
): string | null {
  const text = typeof value === 'string' ? value.trim() : ''
  const hasBlankOrControl = [...text].some(
    (character) => character <= ' ' || '\u007f\u00a0'.includes(character),
  )
  if (!text || hasBlankOrControl || text.startsWith('//')) return null
  // Browsers read "/\host" like "//host".
  if (/^[/?#]/.test(text)) return allowRelative && !text.startsWith('/\\') ? text : null
  const url = parseUrl(text) ?? (text.includes(':') ? null : parseUrl(`https://${text}`))
  const allowed = protocols
    ? protocols.flatMap((entry) =>
        typeof entry === 'string' ? `${entry.toLowerCase().replace(/:*$/, '')}:` : [],
      )
    : webSchemes
  return url && allowed.includes(url.protocol) ? url.href : null
}
