import { use, useEffect } from 'react'
import { FormHold } from '@/shared/contexts/formHold'

/** Keeps the form around it from being saved while a picture is made ready: it would be saved without that one. */
export function HoldForm() {
  const hold = use(FormHold)
  useEffect(() => hold(), [hold])
  return null
}
