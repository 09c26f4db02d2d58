/*
 * Draws a fixed night scene as SVG: a sky, blurred ground and buildings, small lights and a person
 * in front. It takes no props and is memoized, so it isn't drawn again whenever the lines over it
 * change.
 */
import { memo, useId } from 'react'
import { Person } from '../../kit'

/** Somebody at night in front of the lights of a town, so that one sees what a line cuts off. */
export const Backdrop = memo(function Backdrop() {
  // Ids of gradients and filters count for the whole page, so two backdrops with the same ids
  // would get in each other's way.
  const id = useId()
  return (
    <svg viewBox="-700 -400 1400 1000" preserveAspectRatio="xMidYMid slice" aria-hidden="true">
      <defs>
        <linearGradient id={`${id}-sky`} x2="0" y2="1">
          <stop offset="0" stopColor="#15181c" />
          <stop offset="1" stopColor="#2a2c2e" />
        </linearGradient>
        <filter id={`${id}-soft`}>
          <feGaussianBlur stdDeviation="4" />
        </filter>
      </defs>
      <path fill={`url(#${id}-sky)`} d="M-3000-1500H3000V120H-3000Z" />
      <g filter={`url(#${id}-soft)`}>
        <path fill="#0b0c0d" d="M-3000 113H3000V1500H-3000Z" />
        <path fill="#34302b" d="M-578-329h308V123h-308Z" />
        <path fill="#24282d" d="M265-226h432V123H265Z" />
      </g>
      {lights.map(({ x, y, color }) => (
        <circle key={x} cx={x} cy={y} r="4.5" fill={color} opacity=".6" />
      ))}
      <g transform="scale(.73)">
        <Person id={id} />
      </g>
    </svg>
  )
})

const colors = ['#ffaa33', '#ffe29e', '#70b8ff', '#ffaa33']
/**
 * Arithmetic instead of chance keeps the lights the same each time. Light 4 lies at x -796 and, as
 * 332 % 290 is 42, at y -183, with the first colour again. No x repeats, so it can be the key.
 */
const lights = Array.from({ length: 40 }, (_, index) => ({
  x: -1000 + index * 51,
  y: -225 + ((index * 83) % 290),
  color: colors[index % colors.length],
}))
