/** A name in both languages: the server needs it for the payment provider and for mails. */
export interface InBoth {
  en: string
  de: string
}

export interface AccessoryColor {
  id: string
  name: InBoth
  /** Red, green and blue of the plastic itself: a dark screen shows the same color. */
  rgb: string
}

export interface AccessorySize {
  id: string
  name: InBoth
  millimetres: number
}

export interface AccessoryProduct {
  id: string
  group: 'tags' | 'cables' | 'cart'
  name: InBoth
  /** How many pieces a set has, or what is special about the product. */
  details?: InBoth
  /** The price with VAT. */
  priceCents: number
  /** Ids of the colors in which the product is sold. */
  colors?: readonly string[]
  /** The color that is chosen at first. */
  color?: string
  /** Pieces that each have a color of their own, with the color that they begin with. */
  pieces?: readonly { label: string; color: string }[]
  sizes?: readonly AccessorySize[]
  /** How many letters the buyer's own text may have; without it nothing is printed. */
  longestText?: number
}

const color = (id: string, en: string, de: string, rgb: string): AccessoryColor => ({
  id,
  name: { en, de },
  rgb,
})

export const accessoryColors: readonly AccessoryColor[] = [
  color('black', 'Black', 'Schwarz', '32 32 32'),
  color('white', 'White', 'Weiß', '244 244 244'),
  color('red', 'Red', 'Rot', '227 0 37'),
  color('orange', 'Orange', 'Orange', '183 85 2'),
  color('yellow', 'Yellow', 'Gelb', '240 176 32'),
  color('green', 'Green', 'Grün', '0 131 50'),
  color('blue', 'Blue', 'Blau', '4 117 193'),
  color('violet', 'Violet', 'Violett', '158 59 237'),
  color('pink', 'Pink', 'Pink', '215 1 142'),
  color('teal', 'Teal', 'Petrol', '9 126 126'),
  color('gray', 'Gray', 'Grau', '128 128 128'),
]

const all = accessoryColors.map(({ id }) => id)
const nine = all.slice(0, 9)
const seven = nine.filter((id) => id !== 'white' && id !== 'pink')

const tagSizes: readonly AccessorySize[] = [
  { id: 'small', name: { en: 'Small', de: 'Klein' }, millimetres: 60 },
  { id: 'large', name: { en: 'Large', de: 'Groß' }, millimetres: 90 },
]
const setOf = (count: number): InBoth => ({ en: `Set of ${count}`, de: `${count} Stück` })
const set: InBoth = { en: 'Set', de: 'Satz' }
const same = (name: string): InBoth => ({ en: name, de: name })

const cables = (number: number): AccessoryProduct => ({
  id: `cable-management-${number}`,
  group: 'cables',
  name: { en: `Cable Management ${number}`, de: `Kabelhalter ${number}` },
  details: setOf(4),
  priceCents: 1000,
})

/** What the store sells. Prices are the server's: a page that is older asks again. */
export const accessoryProducts: readonly AccessoryProduct[] = [
  {
    id: 'camera-tags',
    group: 'tags',
    name: { en: 'Camera Tags', de: 'Kameraschilder' },
    details: setOf(4),
    priceCents: 2000,
    colors: nine,
    pieces: [
      { label: 'A', color: 'red' },
      { label: 'B', color: 'blue' },
      { label: 'C', color: 'green' },
      { label: 'D', color: 'yellow' },
    ],
    sizes: tagSizes,
  },
  {
    id: 'custom-camera-tag',
    group: 'tags',
    name: { en: 'Customizable Camera Tag', de: 'Kameraschild mit Text' },
    details: { en: 'With your text', de: 'Mit deinem Text' },
    priceCents: 2000,
    colors: nine,
    color: 'red',
    sizes: tagSizes,
    longestText: 12,
  },
  {
    id: 'filter-tags',
    group: 'tags',
    name: { en: 'Filter Tags', de: 'Filterschilder' },
    details: set,
    priceCents: 3000,
    colors: seven,
    color: 'blue',
  },
  {
    id: 'user-button-tags',
    group: 'tags',
    name: { en: 'Camera User Button Tags', de: 'Schilder für User-Buttons' },
    details: set,
    priceCents: 2000,
    colors: nine,
    color: 'green',
  },
  {
    id: 'mattebox-lanyard',
    group: 'tags',
    name: { en: 'Mattebox Lanyard', de: 'Mattebox-Lanyard' },
    details: { en: 'Or for the hand', de: 'Auch für die Hand' },
    priceCents: 3000,
    colors: all,
    color: 'orange',
  },
  ...[1, 2, 3].map(cables),
  {
    id: 'magliner-trashcan',
    group: 'cart',
    name: { en: 'Magliner Trashcan', de: 'Magliner-Mülleimer' },
    priceCents: 3000,
  },
  { id: 'kimtech-box', group: 'cart', name: { en: 'Kimtech Box', de: 'Kimtech-Box' }, priceCents: 3000 },
  {
    id: 'end-screw-19',
    group: 'cart',
    name: { en: 'End Screw, 19 mm Rod', de: 'Endschraube, 19-mm-Rohr' },
    details: setOf(4),
    priceCents: 1000,
  },
  {
    id: 'bongo-tie-nuts',
    group: 'cables',
    name: same('Bongo Tie Nuts'),
    details: setOf(10),
    priceCents: 1000,
    colors: nine,
    color: 'violet',
  },
]

export const findAccessory = (id: unknown): AccessoryProduct | undefined =>
  accessoryProducts.find((product) => product.id === id)
export const findColor = (id: string): AccessoryColor | undefined =>
  accessoryColors.find((candidate) => candidate.id === id)

/** The colors that a product has until somebody chooses others. */
export const standardColors = ({ color, pieces }: AccessoryProduct): readonly string[] =>
  pieces?.map((piece) => piece.color) ?? (color ? [color] : [])
