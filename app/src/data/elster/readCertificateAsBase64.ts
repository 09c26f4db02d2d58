const slice = 32_768

/** A certificate file as text, for the one filing that it signs. It is kept nowhere. */
export async function readCertificateAsBase64(
  file: Pick<Blob, 'arrayBuffer'> | null | undefined,
): Promise<string> {
  if (typeof file?.arrayBuffer !== 'function')
    throw new Error('readCertificateAsBase64: a certificate file is required')
  const bytes = new Uint8Array(await file.arrayBuffer())
  if (!bytes.length) throw new Error('readCertificateAsBase64: the certificate file is empty')
  let text = ''
  // More arguments at once than some browsers take.
  for (let start = 0; start < bytes.length; start += slice)
    text += String.fromCharCode(...bytes.subarray(start, start + slice))
  return btoa(text)
}
