import { isFromAbroad, nationalNumber } from '@/data/contacts'
import { placeOfRegion } from '@/data/time-tracking'
import { getOwnRegion } from '../time-tracking/ownRegion'

/** By which number one calls the countries from abroad. */
const callingCodes: Readonly<Record<string, string>> = {
  AT: '43',
  CH: '41',
  DE: '49',
  ES: '34',
  FR: '33',
  GB: '44',
  IT: '39',
  US: '1',
}

/** The other way to dial it: "+49 170 555" is "0170555" within the country, and the other way round. */
function dialledOtherwise(phone: string, countryCode: string | undefined): string {
  const number = nationalNumber(phone)
  if (isFromAbroad(phone)) return `0${number}`
  const { country } = placeOfRegion(getOwnRegion())
  const code = callingCodes[countryCode || country]
  return code ? `+${code}${number}` : ''
}

/** Numbers as they are written and as they could be dialled, for the search. */
export const waysToDial = (phones: readonly string[], countryCode?: string): string =>
  phones.flatMap((phone) => [phone, dialledOtherwise(phone, countryCode)]).join(', ')
