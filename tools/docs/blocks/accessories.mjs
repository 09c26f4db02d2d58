// accessories [shipping]: what the store sells. "accessories shipping" lists what it costs to send that.
import { join } from 'node:path'
import { runnerImport } from 'vite'
import { root } from '../../setup.mjs'
import { table } from '../code.mjs'

const load = async (file) =>
  (await runnerImport(join(root, 'common/accessories', file), { configFile: false, logLevel: 'error' }))
    .module
const euros = (cents) => `${(cents / 100).toFixed(2)} €`

const zones = { Germany: 'DE', 'the rest of the EU': 'AT', 'the United Kingdom': 'GB', elsewhere: 'DEFAULT' }

async function listShipping() {
  const { shippingRates, freeShippingFrom } = await load('shipping.ts')
  const rows = Object.entries(zones).map(([name, code]) => [name, euros(shippingRates[code].rateCents)])
  return table(
    ['To', 'Costs'],
    [...rows, [`anywhere, for goods of ${freeShippingFrom} € and more`, 'nothing']],
  )
}

export default async ([part]) => {
  if (part === 'shipping') return listShipping()
  const { accessoryProducts } = await load('products.ts')
  return table(
    ['Product', 'Price', 'To choose'],
    accessoryProducts.map(({ name, details, priceCents, colors, sizes, longestText }) => [
      [name.en, details?.en].filter(Boolean).join(', '),
      euros(priceCents),
      [
        colors && `${colors.length} colors`,
        sizes && `${sizes.length} sizes`,
        longestText && `a text of ${longestText} letters`,
      ]
        .filter(Boolean)
        .join(', '),
    ]),
  )
}
