import type { Translate } from '@/i18n'

/** How a unit is called behind a quantity, on screen and on paper. */
export function unitName(unit: string | undefined, t: Translate, quantity = 2): string {
  const names: Readonly<Record<string, string>> = {
    pcs: t('invoices.unit.pcs', 'pcs'),
    flat: t('invoices.unit.flat', 'flat'),
    hour: t('invoices.unit.hour', 'h'),
    percent: '%',
    day: quantity === 1 ? t('invoices.unit.day_one', 'day') : t('invoices.unit.day_other', 'days'),
    sqm: 'm²',
    m: 'm',
    kg: 'kg',
    t: 't',
    lfm: t('invoices.unit.lfm', 'lin. m'),
    cbm: 'm³',
    km: 'km',
    liter: 'l',
  }
  return (unit && Object.hasOwn(names, unit) && names[unit]) || (unit ?? '')
}
