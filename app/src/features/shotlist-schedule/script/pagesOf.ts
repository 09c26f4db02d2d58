import type { Translate } from '@/i18n'

/** "1 3/8 pages", as scripts are measured. */
export function pagesOf(eighths: number, t: Translate): string {
  const whole = Math.floor(eighths / 8)
  const rest = eighths % 8
  const count = [whole || '', rest ? `${rest}/8` : ''].filter(Boolean).join(' ')
  return eighths === 8 ? t('script.onePage', '1 page') : t('script.pages', '{count} pages', { count })
}
