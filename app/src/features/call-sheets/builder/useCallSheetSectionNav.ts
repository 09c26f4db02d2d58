import { type RefObject, useCallback, useEffect, useState } from 'react'

const marked = '[data-section-id]'

/** Follows the section that crosses the upper part of the view, and jumps to one on request. */
export function useCallSheetSectionNav(container: RefObject<HTMLElement | null>) {
  const [activeSection, setActiveSection] = useState<string | null>(null)

  useEffect(() => {
    const sections = container.current?.querySelectorAll<HTMLElement>(marked)
    if (!sections?.length) return
    const observer = new IntersectionObserver(
      (entries) => {
        const [highest] = entries
          .filter(({ isIntersecting }) => isIntersecting)
          .sort((a, b) => a.boundingClientRect.top - b.boundingClientRect.top)
        const id = (highest?.target as HTMLElement | undefined)?.dataset.sectionId
        if (id) setActiveSection(id)
      },
      { rootMargin: '-10% 0px -70% 0px', threshold: 0 },
    )
    for (const section of sections) observer.observe(section)
    return () => observer.disconnect()
  }, [container])

  const scrollToSection = useCallback(
    (id: string) => {
      const sections = [...(container.current?.querySelectorAll<HTMLElement>(marked) ?? [])]
      const section = sections.find(({ dataset }) => dataset.sectionId === id)
      section?.scrollIntoView({ behavior: 'smooth', block: 'start' })
    },
    [container],
  )
  return { activeSection, scrollToSection }
}
