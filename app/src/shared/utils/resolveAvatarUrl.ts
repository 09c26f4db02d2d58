/** A profile picture's address as an image can show it, or empty. */
export function resolveAvatarUrl(photoUrl: string | null | undefined): string {
  const address = photoUrl?.trim() ?? ''
  const isShown = /^(https?:\/\/|blob:|data:image\/|\/(?!\/))/i.test(address)
  return isShown ? address : ''
}
