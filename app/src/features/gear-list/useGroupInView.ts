import { useEffect, useState } from 'react'

/** The category whose rows stand below the top edge now; the phone's composer adds to it. */
export function useGroupInView(): string | undefined {
  const [categoryId, setCategoryId] = useState<string>()
  useEffect(() => {
    let frame = 0
    const find = () => {
      frame = 0
      // The last groups never get to the top: towards the end of the page the edge moves down to them.
      const { scrollHeight, clientHeight } = document.documentElement
      const range = Math.min(clientHeight, scrollHeight - clientHeight)
      const left = scrollHeight - clientHeight - window.scrollY
      const edge = range > 0 ? clientHeight * Math.max(0, 1 - left / range) : 0
      const heads = [...document.querySelectorAll<HTMLElement>('.gear-list [data-category-id]')]
      // A head that sticks to the top belongs to the rows in view; the next one pushes it away.
      const current = heads.find((head) => {
        const group = head.closest('[role="rowgroup"]')
        return (
          group &&
          group.getBoundingClientRect().bottom > Math.max(edge, head.getBoundingClientRect().bottom + 60)
        )
      })
      setCategoryId((current ?? heads.at(-1))?.dataset.categoryId)
    }
    const handleChange = () => {
      frame ||= requestAnimationFrame(find)
    }
    handleChange()
    window.addEventListener('scroll', handleChange, { passive: true })
    // Groups come and go without scrolling too.
    const observer = new MutationObserver(handleChange)
    const list = document.querySelector('.gear-list')
    if (list) observer.observe(list, { childList: true, subtree: true })
    return () => {
      cancelAnimationFrame(frame)
      window.removeEventListener('scroll', handleChange)
      observer.disconnect()
    }
  }, [])
  return categoryId
}
