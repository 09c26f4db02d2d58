import { freeShippingFrom, shippingRates } from '@common/accessories/shipping'

const days = (minValue: number, maxValue: number) => ({
  '@type': 'QuantitativeValue',
  minValue,
  maxValue,
  unitCode: 'DAY',
})

/** What search engines learn of shipping: one entry for each price, with its countries. */
export function buildShippingDetails(): object[] {
  const countries = new Map<number, string[]>()
  for (const [country, { rateCents }] of Object.entries(shippingRates)) {
    if (country !== 'DEFAULT') countries.set(rateCents, [...(countries.get(rateCents) ?? []), country])
  }
  return [...countries].map(([rateCents, codes]) => ({
    '@type': 'OfferShippingDetails',
    shippingRate: { '@type': 'MonetaryAmount', value: (rateCents / 100).toFixed(2), currency: 'EUR' },
    shippingDestination: codes.map((addressCountry) => ({ '@type': 'DefinedRegion', addressCountry })),
    freeShippingThreshold: {
      '@type': 'DeliveryChargeSpecification',
      eligibleTransactionVolume: {
        '@type': 'PriceSpecification',
        minPrice: freeShippingFrom,
        priceCurrency: 'EUR',
      },
    },
    deliveryTime: { '@type': 'ShippingDeliveryTime', handlingTime: days(1, 2), transitTime: days(2, 7) },
  }))
}
