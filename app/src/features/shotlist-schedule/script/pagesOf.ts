import type { Translate } from '@/i18n'

/** "1 3/8" */
export function pagesText(count = 0): string {
  const eighths = Math.round(count)
  const whole = Math.floor(eighths / 8)
  const rest = eighths % 8
  return [whole || '', rest ? `${rest}/8` : ''].filter(Boolean).join(' ')
}

/** "1 3/8 pages", as scripts are measured. */
export const pagesOf = (eighths: number, t: Translate): string =>
  Math.round(eighths) === 8
    ? t('script.onePage', '1 page')
    : t('script.pages', '{count} pages', { count: pagesText(eighths) })
