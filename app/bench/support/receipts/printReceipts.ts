import { type Currency, type Shop, shops, termsOfBusiness } from './shops'

/** How a photo was taken. Angles in degrees. */
export interface Circumstances {
  tilt: number
  slant: [x: number, y: number]
  /** How dark the print is: 1 for fresh, 0.35 for a summer in a wallet. */
  ink: number
  /** Where the shadow of the hand begins, in percent of the picture, and how dark it is. */
  shadow: [from: number, depth: number]
  table: 'wood' | 'concrete' | 'desk'
  /** In pixels of the page: a hand that moved, or a lens that was too close. */
  blur: number
  /** Folds of a receipt that was in a pocket. */
  isCreased: boolean
}

export interface PrintedReceipt {
  name: string
  vendor: string
  currency: Currency
  /** What was paid, in units of the currency. */
  total: number
  date: string
  /** Tax by rate, as printed. */
  taxes: Record<number, number>
  isPage: boolean
  lineCount: number
  html: string
  circumstances: Circumstances
}

/** The same numbers in each run. */
function createRandom(seed: number) {
  let state = seed
  const next = () => {
    state = (state * 48_271) % 2_147_483_647
    return state / 2_147_483_647
  }
  const between = (least: number, most: number) => least + next() * (most - least)
  return { between, whole: (least: number, most: number) => Math.floor(between(least, most + 1)) }
}
type Random = ReturnType<typeof createRandom>

const row = (...cells: string[]) => `<p>${cells.map((cell) => `<span>${cell}</span>`).join('')}</p>`
const two = (value: number) => String(value).padStart(2, '0')

function writeDate(currency: Currency, [year, month, day]: [number, number, number]): string {
  if (currency === 'EUR') return `${two(day)}.${two(month)}.${year}`
  return currency === 'GBP' ? `${two(day)}/${two(month)}/${year}` : `${month}/${day}/${year}`
}

const words = {
  EUR: {
    tax: 'MwSt',
    net: 'Netto',
    number: 'Beleg-Nr.',
    given: 'Gegeben',
    back: 'Rückgeld',
    card: 'Girocard',
  },
  GBP: {
    tax: 'VAT',
    net: 'Net',
    number: 'Receipt No',
    given: 'Cash tendered',
    back: 'Change due',
    card: 'VISA',
  },
  USD: { tax: 'Tax', net: 'Net', number: 'Receipt #', given: 'Cash', back: 'Change due', card: 'Mastercard' },
}

function print(shop: Shop, index: number, random: Random): PrintedReceipt {
  const { currency } = shop
  const isLong = index % 9 === 4 && !shop.isPage
  const write = (cents: number) => {
    const text = (Math.abs(cents) / 100).toFixed(2)
    return currency === 'EUR' ? text.replace('.', ',') : text
  }
  const word = words[currency]
  const day: [number, number, number] = [2026, random.whole(1, 12), random.whole(13, 28)]
  const goods = Array.from({ length: isLong ? 60 : shop.goods.length }, (_, place) => {
    const [name, cents, rate] = shop.goods[place % shop.goods.length] ?? ['', 0, 0]
    const count = shop.isPage ? random.whole(1, 4) : random.whole(1, 3)
    return { name, count, rate, cents: count * (cents + (isLong ? place * 3 : 0)) }
  })
  const total = goods.reduce((sum, { cents }) => sum + cents, 0)
  const rates = [...new Set(goods.map(({ rate }) => rate))].sort((a, b) => b - a)
  const taxes = rates.map((rate) => {
    const gross = goods.reduce((sum, good) => sum + (good.rate === rate ? good.cents : 0), 0)
    return { rate, gross, tax: Math.round((gross * rate) / (100 + rate)) }
  })
  const given = Math.ceil(total / 1000) * 1000
  const lines = [
    row(`${word.number} ${random.whole(1000, 9999)}`, `${random.whole(8, 21)}:${two(random.whole(0, 59))}`),
    row(writeDate(currency, day), index % 2 ? 'Terminal 2' : ''),
    '<hr>',
    ...goods.map(({ name, count, rate, cents }) =>
      row(`${count}x ${name}`, `${write(cents)} ${'AB'[rates.indexOf(rate)]}`),
    ),
    '<hr>',
    `<p class="total"><span>${shop.total}</span><span>${currency === 'GBP' ? '£' : currency === 'USD' ? '$' : ''}${write(total)}</span></p>`,
    ...(shop.paid === 'cash'
      ? [row(word.given, write(given)), row(word.back, write(given - total))]
      : [row(word.card, write(total))]),
    '<hr>',
    ...taxes.map(({ rate, gross, tax }, place) =>
      index % 3
        ? row(`${word.tax} ${rate}%`, write(tax))
        : row(`${'AB'[place]} ${word.tax} ${rate} %`, `${word.net} ${write(gross - tax)}`, write(tax)),
    ),
    '<hr>',
  ]
  const terms = shop.isPage ? `<div class="terms">${termsOfBusiness}</div>` : ''
  const name = `${index + 1} ${shop.vendor}`
  const html = `<h1>${shop.vendor}</h1>${shop.head.map((line) => `<h2>${line}</h2>`).join('')}<hr>${lines.join('')}<h2>${shop.foot}</h2>${terms}`
  return {
    name,
    vendor: shop.vendor,
    currency,
    total: total / 100,
    html,
    isPage: !!shop.isPage,
    date: `${day[0]}-${two(day[1])}-${two(day[2])}`,
    taxes: Object.fromEntries(taxes.map(({ rate, tax }) => [rate, tax / 100])),
    lineCount: lines.length + shop.head.length + 2,
    circumstances: {
      tilt: random.between(-9, 9),
      slant: [random.between(-14, 14), random.between(-12, 12)],
      ink: index % 7 === 3 ? 0.38 : random.between(0.65, 1),
      shadow: [random.between(15, 70), index % 3 === 1 ? random.between(0.35, 0.55) : 0.15],
      blur: random.between(0.25, index % 8 === 5 ? 0.95 : 0.5),
      isCreased: index % 4 === 2,
      table: (['wood', 'concrete', 'desk'] as const)[(index % 5) % 3] ?? 'wood',
    },
  }
}

/** German and English, short and as long as an arm, fresh and faded: each run prints the same ones. */
export function printReceipts(count: number): PrintedReceipt[] {
  const random = createRandom(20_261)
  return Array.from({ length: count }, (_, index) =>
    print(shops[index % shops.length] as Shop, index, random),
  )
}
