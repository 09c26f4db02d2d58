import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { DiscardDialog } from '@/shared/components'
import { registerOpenForm } from '@/shared/utils/openForms'

/** While this is on the page, Back and links ask before what somebody has done by hand is lost. */
export function UnsavedWork() {
  const navigate = useNavigate()
  const release = useRef(() => {})
  const [wanted, setWanted] = useState<{ go: () => void } | null>(null)
  const goBack = useRef(() => {})
  goBack.current = () => void navigate('/pdf-tools')
  useEffect(() => {
    release.current = registerOpenForm({
      hasChanges: () => true,
      leave: (then) => setWanted({ go: then ?? goBack.current }),
    })
    return () => release.current()
  }, [])
  return (
    <DiscardDialog
      isOpen={wanted !== null}
      onGoOn={() => setWanted(null)}
      onDiscard={() => {
        release.current() // Leaving would ask again without this.
        wanted?.go()
      }}
    />
  )
}
