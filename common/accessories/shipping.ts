import { unionCountries } from '../unionCountries'

const germany = { rateCents: 499 }
const union = { rateCents: 699 }

/** What it costs to send an order, by the code of the country; "DEFAULT" for all that are not listed. */
export const shippingRates: Readonly<Record<string, { rateCents: number }>> = {
  DE: germany,
  ...Object.fromEntries(unionCountries.filter((code) => code !== 'DE').map((code) => [code, union])),
  GB: { rateCents: 1000 },
  DEFAULT: { rateCents: 1599 },
}

/** Goods worth so many euros or more are sent for nothing. */
export const freeShippingFrom = 100

/** Countries for which the payment provider takes no address. */
const withoutShipping = new Set('AS CC CU CX FM HM IR KP MH MP NF PW SD SY UM VI'.split(' '))

export const isShippedTo = (country: string): boolean =>
  /^[A-Z]{2}$/.test(country) && !withoutShipping.has(country)

export function shippingCents(country: string, goodsCents: number): number {
  if (goodsCents >= freeShippingFrom * 100) return 0
  const rate = Object.hasOwn(shippingRates, country) ? shippingRates[country] : shippingRates.DEFAULT
  return rate?.rateCents ?? 0
}
