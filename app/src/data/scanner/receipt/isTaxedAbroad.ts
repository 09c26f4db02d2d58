/** In capitals alone: "Iva" may serve at the counter. */
const otherTax = /(?<!\p{L})(?:IVA|TVA|BTW|DPH|DDV|PDV|ALV)(?!\p{L})/u
/** No VAT ID tells: hotels abroad print that of their guest. */
const germanTax = /(?<!\p{L})(?:mwst|mehrwertsteuer|ust|umsatzsteuer)(?!\p{L})/iu
/** Shops in South Tyrol print the German word as well. */
const italianNumber = /(?<!\p{L})(?:p\.? ?|partita )iva(?!\p{L})/iu

/**
 * Whether a business in Germany or Austria has paid the VAT of another country. Its rate doesn't tell: 10 % are charged in
 * Vienna and in Rome.
 */
export const isTaxedAbroad = (text: string, country: string | undefined): boolean =>
  (country === 'DE' || country === 'AT') &&
  (italianNumber.test(text) || (otherTax.test(text) && !germanTax.test(text)))
