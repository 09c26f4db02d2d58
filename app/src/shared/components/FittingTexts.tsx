import { useLayoutEffect, useRef, useState } from 'react'
import './FittingTexts.css'

/** The width of the count and its gap, in pixels. */
const countWidth = 30

/** How many of the texts fit into a line. The first one always stands there, cut where it is too long. */
function countFitting(widths: readonly number[], room: number): number {
  let end = 0
  const ends = widths.map((width) => {
    end += width
    return end
  })
  if (end <= room) return widths.length
  return Math.max(1, ends.filter((each) => each <= room - countWidth).length)
}

/** Short texts in one line, parted by commas. What doesn't fit is counted: "Operator, DIT +2". */
export function FittingTexts({ texts }: { texts: readonly string[] }) {
  const line = useRef<HTMLSpanElement>(null)
  const [fitting, setFitting] = useState(texts.length)
  const all = texts.join(', ')
  // biome-ignore lint/correctness/useExhaustiveDependencies(all): other texts have other widths
  useLayoutEffect(() => {
    const element = line.current
    if (!element || texts.length < 2) return setFitting(texts.length)
    const measure = () => {
      const parts = [...element.querySelectorAll<HTMLElement>('.text')]
      const widths = parts.map(({ scrollWidth }) => scrollWidth)
      setFitting(countFitting(widths, element.clientWidth))
    }
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    measure()
    return () => observer.disconnect()
  }, [all, texts.length])
  const hidden = Math.max(0, texts.length - fitting)
  return (
    <span ref={line} className="fitting-texts" title={hidden ? all : undefined}>
      {texts.map((text, index) => (
        <span key={text} className={index < fitting ? 'text' : 'text is-hidden'}>
          {text}
          {index < texts.length - 1 && index !== fitting - 1 && ', '}
        </span>
      ))}
      {hidden > 0 && <small className="muted">+{hidden}</small>}
    </span>
  )
}
