import type { OrderLine } from '../../../common/accessories/cart'
import { joinOptions, type Language, nameOptions } from '../../../common/accessories/orderWords'
import { findAccessory } from '../../../common/accessories/products'
import { plainName } from '../mail/plainName'

const english = {
  notSetUp: 'This installation takes no orders.',
  signIn: 'Sign in to order.',
  empty: 'Your cart is empty',
  changed: 'Something in your cart is no longer sold like that. Take it out and choose again.',
  tooLong: 'Order at most 100 different things at once.',
  price: 'The price has changed. Look at it again, then order.',
  country: 'We don’t send anything to this country.',
  tooMany: 'That was too often. Try again in an hour.',
  failed: 'The payment page can’t be reached. Nothing was ordered. Try again in a moment.',
  colors: 'Colors',
  textColor: 'Text',
  size: 'Size',
  customization: 'Text',
  shipping: 'Shipping',
  delivery: 'It is printed in 1 to 2 days, and with you 2 to 7 days later.',
  deliveryOnceItIsPaid:
    'Your bank hasn’t paid yet. Some take days; you see here whether the money has come:\n{origin}/store?tab=orders\n\nFrom then on it is printed in 1 to 2 days, and with you 2 to 7 days later.',
}
const german: typeof english = {
  notSetUp: 'Diese Installation nimmt keine Bestellungen an.',
  signIn: 'Melde dich an, um zu bestellen.',
  empty: 'Dein Warenkorb ist leer',
  changed: 'Etwas in deinem Warenkorb gibt es so nicht mehr. Nimm es heraus und wähle neu.',
  tooLong: 'Bestell höchstens 100 verschiedene Dinge auf einmal.',
  price: 'Der Preis hat sich geändert. Sieh ihn dir noch einmal an und bestelle dann.',
  country: 'In dieses Land liefern wir nicht.',
  tooMany: 'Das war zu oft. Versuch es in einer Stunde noch einmal.',
  failed:
    'Die Seite zum Bezahlen ist nicht zu erreichen. Es wurde nichts bestellt. Versuch es gleich noch einmal.',
  colors: 'Farben',
  textColor: 'Text',
  size: 'Größe',
  customization: 'Text',
  shipping: 'Versand',
  delivery: 'Wir drucken sie in 1 bis 2 Tagen, 2 bis 7 Tage später ist sie bei dir.',
  deliveryOnceItIsPaid:
    'Deine Bank hat noch nicht gezahlt. Manche brauchen Tage; ob das Geld da ist, siehst du hier:\n{origin}/store?tab=orders\n\nSobald es da ist, drucken wir sie in 1 bis 2 Tagen, 2 bis 7 Tage später ist sie bei dir.',
}
export const storeWords = { en: english, de: german }

export const describeLine = (line: OrderLine, language: Language): string =>
  joinOptions(nameOptions(line, language), storeWords[language])

const money = (cents: number, language: Language) =>
  `${new Intl.NumberFormat(language, { minimumFractionDigits: 2 }).format(cents / 100)} €`

/** An order as a checkout keeps it. */
export interface PlacedOrder {
  items: readonly OrderLine[]
  language: Language
  goods_cents: number
  shipping_cents: number
  total_cents: number
  shipping_country: string
}

interface Address {
  name?: string | null
  line1?: string | null
  line2?: string | null
  postal_code?: string | null
  city?: string | null
  state?: string | null
  country?: string | null
}

function writeAddress(
  { name, line1, line2, postal_code: code, city, state, country }: Address,
  language: Language,
) {
  const land = country && new Intl.DisplayNames(language, { type: 'region' }).of(country)
  const place = [code, city].filter(Boolean).join(' ')
  return [name, line1, line2, place, state, land].filter(Boolean).join('\n').replace(/[{}]/g, '')
}

/** The mail after an order. "{number}" and "{origin}" are filled in later, so braces of the buyer go. */
export function writeOrderMail(order: PlacedOrder, address: Address, isPaid: boolean) {
  const { language } = order
  const words = storeWords[language]
  const lines = order.items.map((line) => {
    const name = findAccessory(line.productId)?.name[language] ?? line.productId
    const options = plainName(describeLine(line, language).replace(/[{}]/g, ''), '')
    return `${line.quantity}× ${name}${options && ` (${options})`}: ${money(line.quantity * line.priceCents, language)}`
  })
  const sums = `${words.shipping}: ${money(order.shipping_cents, language)}`
  const total = money(order.total_cents, language)
  const place = writeAddress(address, language)
  const delivery = words[isPaid ? 'delivery' : 'deliveryOnceItIsPaid']
  const texts =
    language === 'de'
      ? {
          subject: 'Deine Bestellung {number}',
          text: `Danke, deine Bestellung {number} ist da.\n\n${lines.join('\n')}\n${sums}\n\nSumme mit USt.: ${total}\n\nWir schicken sie an:\n${place}\n\n${delivery} Lieferung, Gewährleistung und Widerruf:\n{origin}/terms-of-service`,
        }
      : {
          subject: 'Your order {number}',
          text: `Thank you, your order {number} is in.\n\n${lines.join('\n')}\n${sums}\n\nTotal with VAT: ${total}\n\nWe send it to:\n${place}\n\n${delivery} Delivery, warranty and withdrawal:\n{origin}/terms-of-service`,
        }
  return { language, ...texts }
}
