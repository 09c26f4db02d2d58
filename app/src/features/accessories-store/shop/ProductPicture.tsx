/*
 * Draws a product as an inline SVG on a field of 200 by 120 units. `ProductPicture` settles the
 * colors, looks up the drawing by product id and passes it a `Look`; the drawings are put together
 * from `Tag`, `cord`, `nut` and plain shapes. Color travels as the CSS variable `--plastic`, set
 * on the whole picture and again on each tag, so tags in one picture can differ. Drawings that
 * take no colors from the look keep their fixed classes.
 */
import { findAccessory, findColor, standardColors } from '@common/accessories/products'
import type { CSSProperties, ReactNode } from 'react'
import './ProductPicture.css'

interface Look {
  /** Ids of colours: one for the whole product, or one for each piece. */
  colors: readonly string[]
  text: string
  size?: string | undefined
}

/** Black plastic is lighter in the dark look, or nobody would see it. */
const paint = (id: string | undefined): CSSProperties =>
  ({ '--plastic': !id || id === 'black' ? 'var(--black)' : findColor(id)?.rgb }) as CSSProperties
/**
 * Letters on these two colors get the class `is-dark`, as light ones would hardly stand out.
 */
const isLight = (id: string | undefined) => id === 'white' || id === 'yellow'

/**
 * `x` and `y` are the centre of the tag in the units of the picture, and `turn` is in degrees.
 */
interface TagProps {
  x: number
  y?: number
  width: number
  height: number
  text: string
  fontSize: number
  color: string | undefined
  turn?: number
  corner?: number
}

/**
 * The group is moved to the centre first and the shape drawn around 0, so `turn` spins the tag
 * about its own middle. SVG places text by its baseline, hence the shift down by 0.35 of the font
 * size: 9.1 units for size 26.
 */
function Tag({ x, y = 60, width, height, text, fontSize, color, turn = 0, corner = 6 }: TagProps) {
  return (
    <g transform={`translate(${x} ${y}) rotate(${turn})`} style={paint(color)}>
      <rect className="plastic" x={-width / 2} y={-height / 2} width={width} height={height} rx={corner} />
      <text className={isLight(color) ? 'is-dark' : undefined} y={fontSize * 0.35} fontSize={fontSize}>
        {text}
      </text>
    </g>
  )
}

/**
 * The path doubles as the React key, so cords drawn in one list need different paths.
 */
const cord = (path: string) => (
  <g key={path}>
    <path className="cord" d={path} />
    <path className="shine" d={path} />
  </g>
)

const widestText = 150
/**
 * The font shrinks as the text grows. At normal size the tag is 132 wide, leaving 118: ten letters
 * give 118 / 10 * 1.5 = 17.7, while four would give 44.25 and are held at 34. A large tag is 165
 * wide, leaving 151, so `widestText` limits it to 150 and ten letters get 22.5. An empty text is
 * replaced before the division, so the length is never 0.
 */
const ownText = ({ colors: [color], text, size }: Look) => {
  const scale = size === 'large' ? 1.25 : 1
  const shown = text || 'TEXT'
  const width = Math.min(180, 132 * scale)
  const fontSize = Math.min(34 * scale, (Math.min(widestText, width - 14) / [...shown].length) * 1.5)
  return <Tag x={100} width={width} height={56 * scale} text={shown} fontSize={fontSize} color={color} />
}

/**
 * The position serves as the key, so no two nuts may share one.
 */
const nut = (x: number, y: number) => (
  <g key={`${x} ${y}`} transform={`translate(${x} ${y})`}>
    <circle className="plastic" r={15} />
    <circle className="hole" r={5} />
    <path className="shine" d="M-9-6a11 11 0 0 1 7-5" />
  </g>
)

/**
 * Keys are product ids; a product without an entry gets an empty picture, not an error. Tags are
 * placed by their index: the camera tags are 33 wide and 36 apart, which leaves gaps of 3. The
 * filter tags fan out with turns of -9, -3, 3 and 9 degrees, the outer two 5 units lower. The
 * button tags stand in two rows of three, as `(number - 1) % 3` gives the column.
 */
const drawings: Record<string, (look: Look) => ReactNode> = {
  'camera-tags': ({ colors }) =>
    ['A', 'B', 'C', 'D'].map((letter, index) => (
      <Tag
        key={letter}
        x={46 + index * 36}
        width={33}
        height={46}
        text={letter}
        fontSize={26}
        color={colors[index]}
      />
    )),
  'custom-camera-tag': ownText,
  'filter-tags': ({ colors: [color] }) =>
    ['PL', 'ND3', 'ND6', '85'].map((text, index) => (
      <Tag
        key={text}
        x={43 + index * 38}
        y={index % 3 ? 58.5 : 63.5}
        turn={index * 6 - 9}
        width={36}
        height={56}
        text={text}
        fontSize={14}
        color={color}
      />
    )),
  'user-button-tags': ({ colors: [color] }) =>
    [1, 2, 3, 4, 5, 6].map((number) => (
      <Tag
        key={number}
        x={60 + ((number - 1) % 3) * 40}
        y={number > 3 ? 80 : 40}
        width={30}
        height={30}
        corner={9}
        text={String(number)}
        fontSize={15}
        color={color}
      />
    )),
  'mattebox-lanyard': () => (
    <>
      <path className="lanyard" d="M56 92C30 20 92 6 100 30s-6 56 30 56c22 0 26-18 16-30" />
      <rect className="black" x={48} y={86} width={16} height={20} rx={4} />
      <circle className="steel-ring" cx={146} cy={52} r={9} />
    </>
  ),
  'cable-management-1': () => (
    <>
      {['M20 46H180', 'M20 62H180'].map(cord)}
      <rect className="black" x={50} y={34} width={24} height={42} rx={7} />
      <rect className="black" x={126} y={34} width={24} height={42} rx={7} />
      <path className="shine" d="M50 54h24M126 54h24" />
    </>
  ),
  'cable-management-2': () => (
    <>
      {cord('M20 84C70 84 60 42 100 42s30 42 80 42')}
      <rect className="black" x={78} y={28} width={44} height={28} rx={14} />
      <circle className="hole" cx={100} cy={42} r={5} />
    </>
  ),
  'cable-management-3': () => (
    <>
      {['M20 44H180', 'M20 60H180', 'M20 76H180'].map(cord)}
      <rect className="black" x={84} y={30} width={32} height={60} />
      <path className="groove" d="M84 44h32M84 60h32M84 76h32" />
    </>
  ),
  'magliner-trashcan': () => (
    <>
      <path className="black" d="M66 34h68l-7 66a5 5 0 0 1-5 4H78a5 5 0 0 1-5-4z" />
      <path className="black" d="M60 28h80v9H60zM73 28V17h16v11h-5v-6h-6v6zM111 28V17h16v11h-5v-6h-6v6z" />
      <path className="shine" d="M84 50l3 42M100 50v42M116 50l-3 42" />
    </>
  ),
  'kimtech-box': () => (
    <>
      <path className="tissue" d="M82 48c2-20 14-24 18-34 6 12 16 14 18 34z" />
      <rect className="black" x={50} y={46} width={100} height={58} rx={7} />
      <rect className="hole" x={74} y={46} width={52} height={7} rx={3.5} />
      <path className="shine" d="M58 62h84" />
    </>
  ),
  'end-screw-19': () => (
    <>
      <rect className="steel" x={18} y={46} width={104} height={28} />
      <rect className="black" x={122} y={42} width={16} height={36} rx={3} />
      <path className="black" d="M138 46h26a6 6 0 0 1 6 6v16a6 6 0 0 1-6 6h-26z" />
      <path className="shine" d="M18 52h104M144 46v28M151 46v28M158 46v28" />
    </>
  ),
  'bongo-tie-nuts': () =>
    [
      [64, 44],
      [100, 34],
      [136, 44],
      [82, 78],
      [118, 78],
    ].map(([x = 0, y = 0]) => nut(x, y)),
}

/**
 * Without `colors` the product is shown in its standard ones, as in the grid.
 */
interface ProductPictureProps {
  productId: string
  colors?: readonly string[] | undefined
  text?: string | undefined
  size?: string | undefined
}

/** A product in the chosen color, with the text typed. */
export function ProductPicture({ productId, colors, text = '', size }: ProductPictureProps) {
  const product = findAccessory(productId)
  // An empty list also falls back to the standard colors. An unknown product has none, and `paint`
  // then takes black.
  const shown = colors?.length ? colors : product ? standardColors(product) : []
  // Hidden from screen readers, so the name of the product has to stand next to it as text.
  return (
    <svg className="store-picture" viewBox="0 0 200 120" aria-hidden="true" style={paint(shown[0])}>
      {drawings[productId]?.({ colors: shown, text, size })}
    </svg>
  )
}
