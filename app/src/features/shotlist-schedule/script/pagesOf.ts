import type { Translate } from '@/i18n'

/** "1 3/8". Nothing is shorter than an eighth, also where a scene is shot in many parts. */
export function pagesText(count = 0): string {
  const eighths = count > 0 ? Math.max(1, Math.round(count)) : 0
  const whole = Math.floor(eighths / 8)
  const rest = eighths % 8
  return [whole || '', rest ? `${rest}/8` : ''].filter(Boolean).join(' ')
}

/** "1 3/8 pages", as scripts are measured. */
export const pagesOf = (eighths: number, t: Translate): string =>
  Math.round(eighths) === 8
    ? t('script.onePage', '1 page')
    : t('script.pages', '{count} pages', { count: pagesText(eighths) })
