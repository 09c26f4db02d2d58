import { Suspense, useEffect, useRef, useState } from 'react'
import type { LandingSection } from '@/shared/contexts/registries'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

const modules = import.meta.glob<{ landingSections: LandingSection[] }>('../*/landingSections.ts', {
  eager: true,
})
const sections = Object.values(modules)
  .flatMap(({ landingSections }) => landingSections)
  .map(({ name, load }) => lazyWithRetry(load, { componentName: name }))

/** What Help has for newcomers. It loads when somebody reads that far, and shows nothing until then. */
export function LandingKnowledgeBase() {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    if (!place.current || !sections.length) return
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setIsNear(true)
      },
      { rootMargin: '600px' },
    )
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={place}>
      {isNear &&
        sections.map((Section) => (
          <Suspense key={Section.displayName} fallback={null}>
            <div className="landing-band is-muted">
              <Section />
            </div>
          </Suspense>
        ))}
    </div>
  )
}
