import type { CSSProperties } from 'react'

/** Gives a dot or a bar its colour ("R G B", or a token that holds it). */
export const inColor = (color: string) => ({ '--p': color }) as CSSProperties
