import { plainLetters } from '@/shared/utils/plainLetters'

interface Party {
  name?: string | null
  vatId?: string | null
}

export interface DirectionSuggestion {
  seller: Party
  buyer: Party
  suggested: 'issued-by-us' | 'received' | null
  basis: 'vat-id' | 'name' | 'none'
  confidence: 'high' | 'low' | 'none'
}

const legalForms = [
  'gmbh',
  'mbh',
  'ug',
  'ag',
  'kg',
  'ohg',
  'gbr',
  'e.k.',
  'ek',
  'e.v.',
  'ev',
  'ltd',
  'limited',
  'plc',
  'inc',
  'llc',
  'corp',
  'co',
  's.a.r.l.',
  'sarl',
  'b.v.',
  'bv',
  'n.v.',
  'nv',
  's.p.a.',
  'spa',
  's.l.',
  'sl',
  'haftungsbeschraenkt',
]
const forms = new RegExp(`(?<![a-z0-9])(?:${legalForms.join('|').replaceAll('.', '\\.')})(?![a-z0-9])`, 'g')
const umlauts: Readonly<Record<string, string>> = { ä: 'ae', ö: 'oe', ü: 'ue', ß: 'ss' }

/** A company's name as it is compared: without its legal form and signs. */
export const normalizeCompanyName = (name: unknown): string =>
  plainLetters(typeof name === 'string' ? name.toLowerCase() : '')
    .replace(/[äöüß]/g, (letter) => umlauts[letter] ?? letter)
    .replace(forms, ' ')
    .normalize('NFD')
    .replace(/\p{M}/gu, '') // banks write names without accents
    .replace(/[^a-z0-9]+/g, ' ')
    .trim()

const plainVatId = (id: string | null | undefined): string =>
  (id ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '')

const trimmed = ({ name, vatId }: Party = {}): Party => ({
  name: name?.trim() || null,
  vatId: vatId?.trim() || null,
})

/** Whether an e-invoice was written by us or for us: the VAT id tells for sure, a name probably. */
export function detectEInvoiceDirection({
  seller: from,
  buyer: to,
  own,
}: {
  seller?: Party
  buyer?: Party
  own?: Party
}): DirectionSuggestion {
  const seller = trimmed(from)
  const buyer = trimmed(to)
  const compare = (read: (party: Party) => string) => {
    const mine = read(own ?? {})
    const [isSeller, isBuyer] = [seller, buyer].map((party) => mine !== '' && read(party) === mine)
    if (isSeller === isBuyer) return null
    if (isSeller) return 'issued-by-us'
    return 'received'
  }
  const byVatId = compare(({ vatId }) => plainVatId(vatId))
  if (byVatId) return { seller, buyer, suggested: byVatId, basis: 'vat-id', confidence: 'high' }
  const byName = compare(({ name }) => normalizeCompanyName(name))
  if (byName) return { seller, buyer, suggested: byName, basis: 'name', confidence: 'low' }
  return { seller, buyer, suggested: null, basis: 'none', confidence: 'none' }
}
