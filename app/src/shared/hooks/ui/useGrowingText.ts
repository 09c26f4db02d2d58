import { type RefObject, useLayoutEffect } from 'react'

const growsItself = typeof CSS !== 'undefined' && CSS.supports?.('field-sizing', 'content')

/** Keeps a text field as high as its text, in browsers that lack `field-sizing`. */
export function useGrowingText(
  field: RefObject<HTMLTextAreaElement | null>,
  value: string,
  isFixed = false,
): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another text has another height
  useLayoutEffect(() => {
    const element = field.current
    if (growsItself || isFixed || !element) return
    let width = 0
    const fit = () => {
      width = element.clientWidth
      element.style.height = 'auto'
      const border = element.offsetHeight - element.clientHeight
      // A field that is not on screen has no height, and would keep none.
      if (width) element.style.height = `${element.scrollHeight + border}px`
    }
    fit()
    const observer = new ResizeObserver(() => {
      if (element.clientWidth !== width) fit()
    })
    observer.observe(element)
    return () => observer.disconnect()
  }, [field, value, isFixed])
}
