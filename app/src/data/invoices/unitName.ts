import type { Translate } from '@/i18n'

const names: Readonly<Record<string, (t: Translate, quantity: number) => string>> = {
  pcs: (t) => t('invoices.unit.pcs', 'pcs'),
  flat: (t) => t('invoices.unit.flat', 'flat'),
  hour: (t) => t('invoices.unit.hour', 'h'),
  percent: () => '%',
  day: (t, quantity) =>
    quantity === 1 ? t('invoices.unit.day_one', 'day') : t('invoices.unit.day_other', 'days'),
  sqm: () => 'm²',
  lfm: (t) => t('invoices.unit.lfm', 'lin. m'),
  cbm: () => 'm³',
  liter: () => 'l',
}

/** How a unit is called behind a quantity, on screen and on paper. Most are written as they are stored. */
export const unitName = (unit: string | undefined, t: Translate, quantity = 2): string =>
  (unit && Object.hasOwn(names, unit) && names[unit]?.(t, quantity)) || (unit ?? '')
