export type Currency = 'EUR' | 'GBP' | 'USD'

export interface Shop {
  vendor: string
  currency: Currency
  head: string[]
  /** How it calls what is to be paid. */
  total: string
  goods: [name: string, cents: number, rate: number][]
  foot: string
  paid: 'card' | 'cash'
  /** An invoice on a whole page. */
  isPage?: boolean
}

export const shops: Shop[] = [
  {
    vendor: 'Gasthof Zur Schleuse',
    currency: 'EUR',
    head: ['Schleusenweg 2 · 25799 Wittsand', 'St.-Nr. 18/230/04417'],
    total: 'SUMME EUR',
    goods: [
      ['Scholle Finkenwerder', 1980, 7],
      ['Beilagensalat', 750, 7],
      ['Apfelschorle 0,4', 380, 19],
      ['Kaffee', 270, 19],
      ['Rote Grütze', 590, 7],
    ],
    foot: 'Es bediente Sie Frauke.',
    paid: 'card',
  },
  {
    vendor: 'Harbour Kitchen Ltd',
    currency: 'GBP',
    head: ['12 Quay Street, Bristol BS1 4QA', 'VAT No 318 2204 19'],
    total: 'TOTAL',
    goods: [
      ['Fish and chips', 1450, 20],
      ['Mushy peas', 350, 20],
      ['Sparkling water', 295, 20],
      ['Flat white', 340, 20],
    ],
    foot: 'Thank you for your visit',
    paid: 'card',
  },
  {
    vendor: 'Baumarkt Hövelmann GmbH',
    currency: 'EUR',
    head: ['Industriestr. 41, 24149 Kiel', 'Tel. 0431 55 20 17'],
    total: 'Summe',
    goods: [
      ['Gaffa schwarz 50mm', 1299, 19],
      ['Spanngurt 2er', 895, 19],
      ['Kabelbinder 100 Stk', 449, 19],
      ['Batterie AA 24er', 1599, 19],
      ['Malervlies 10 m', 1189, 19],
      ['Arbeitshandschuh', 379, 19],
      ['Holzkeil', 99, 19],
    ],
    foot: 'Umtausch innerhalb von 30 Tagen',
    paid: 'cash',
  },
  {
    vendor: 'Miller Hardware Inc.',
    currency: 'USD',
    head: ['480 Canal Ave', 'Portland, OR 97205'],
    total: 'Total due',
    goods: [
      ['Gaffer tape 2in', 1899, 8],
      ['Work gloves', 1249, 8],
      ['Extension cord 25ft', 2399, 8],
      ['Zip ties', 679, 8],
      ['Sandbag', 1450, 8],
    ],
    foot: 'Returns within 30 days',
    paid: 'card',
  },
  {
    vendor: 'Frischmarkt Petersen e.K.',
    currency: 'EUR',
    head: ['Hafenstr. 9, 24103 Kiel', 'UID DE 811 204 993'],
    total: 'Gesamtbetrag',
    goods: [
      ['Bananen', 239, 7],
      ['Mineralwasser 6x1,5', 354, 19],
      ['Brötchen 10er', 279, 7],
      ['Käse Scheiben', 319, 7],
      ['Müsliriegel', 89, 7],
      ['Spülmittel', 145, 19],
      ['Kaffee gemahlen', 649, 7],
      ['Küchenrolle', 299, 19],
    ],
    foot: 'Vielen Dank für Ihren Einkauf',
    paid: 'cash',
  },
  {
    vendor: 'Corner Market',
    currency: 'GBP',
    head: ['77 Mill Lane', 'Leeds LS2 7EE'],
    total: 'Balance due',
    goods: [
      ['Sandwich', 425, 20],
      ['Crisps', 110, 20],
      ['Orange juice', 245, 20],
      ['Notebook', 380, 20],
    ],
    foot: 'Come again soon',
    paid: 'cash',
  },
  {
    vendor: 'Hotel Leuchtfeuer GmbH & Co. KG',
    currency: 'EUR',
    head: ['Am Deich 14, 25980 Westerland', 'Steuernummer 15 290 04471'],
    total: 'Rechnungsbetrag',
    goods: [
      ['Übernachtung Einzelzimmer', 11900, 7],
      ['Frühstück', 1800, 19],
      ['Parkplatz', 1200, 19],
    ],
    foot: 'Zahlbar sofort ohne Abzug',
    paid: 'card',
    isPage: true,
  },
  {
    vendor: 'Tankstelle Nordring',
    currency: 'EUR',
    head: ['Nordring 3, 24768 Rendsburg', 'Steuernr. 28 114 02213'],
    total: 'Zu zahlen',
    goods: [
      ['Super E10 Säule 4', 6983, 19],
      ['Kaffee groß', 329, 19],
    ],
    foot: 'Gute Fahrt',
    paid: 'card',
  },
]

/** Fills a page as invoices do. */
export const termsOfBusiness = Array.from(
  { length: 9 },
  (_, index) =>
    `<p>${index + 1}. Die Anreise ist ab 15 Uhr möglich, am Tag der Abreise steht das Zimmer bis 11 Uhr bereit. Wer später kommt, gibt dem Empfang bis 18 Uhr Bescheid, sonst darf das Haus das Zimmer weitergeben. Für Garderobe und Technik in der Halle haftet das Haus nur, wenn es sie verwahrt.</p>`,
).join('')
