/** What a chart says, whatever file it stood in. */
export interface Chart {
  title: string
  /** Along the axis, or the slices of a pie. Empty where points have places of their own. */
  categories: readonly string[]
  series: readonly ChartSeries[]
  /** Whether the bars lie on their sides. */
  isLying: boolean
  hasLegend: boolean
  /** Titles of the axis of categories, then of that of values. */
  axisTitles: readonly [string, string]
  /** The second one stands on the right. */
  scales: readonly ChartScale[]
  /** The scale across of a scatter chart. */
  across?: ChartScale
}

export interface ChartScale {
  /** How the scale's numbers are written. */
  format: string
  least?: number
  most?: number
}

export type ChartShape = 'bar' | 'line' | 'area' | 'pie' | 'points'

export interface ChartSeries {
  name: string
  shape: ChartShape
  values: readonly (number | undefined)[]
  /** The points' places across in a scatter chart, which has no categories. */
  places?: readonly (number | undefined)[]
  color: string
  /** The colours of single bars or slices. */
  ownColors: ReadonlyMap<number, string>
  /** Each begins where the one before ends; "share": of a hundred per cent. */
  stacking?: 'sum' | 'share'
  scale: 0 | 1
  hasLine: boolean
  /** Written at each point; "share": as a part of a pie. */
  labels?: 'value' | 'share'
  format: string
}
