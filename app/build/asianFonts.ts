/*
 * Offers two Noto Sans fonts from installed packages under one folder address, streamed from disk
 * by the development server and emitted as assets by a build. Both ways read the same table, so an
 * entry added there reaches each of them.
 */
import { createReadStream, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const folder = 'tools/fonts'
const fonts: Record<string, string> = {
  'NotoSansSC.ttf': fileURLToPath(
    import.meta.resolve('@expo-google-fonts/noto-sans-sc/400Regular/NotoSansSC_400Regular.ttf'),
  ),
  'NotoSansKR.ttf': fileURLToPath(
    import.meta.resolve('@expo-google-fonts/noto-sans-kr/400Regular/NotoSansKR_400Regular.ttf'),
  ),
}

/** For documents in Chinese, Japanese or Korean: 17 MB, of which a device fetches only what it needs. */
export function asianFonts(): Plugin {
  return {
    name: 'asian-fonts',
    configureServer(server) {
      server.middlewares.use(`/${folder}`, (request, response, next) => {
        // The mount prefix is already cut from `url` here, so `/NotoSansSC.ttf?x=1` becomes the
        // key `NotoSansSC.ttf`.
        const font = fonts[request.url?.split('?')[0]?.slice(1) ?? '']
        if (font) createReadStream(font).pipe(response)
        else next()
      })
    },
    generateBundle() {
      for (const [name, font] of Object.entries(fonts))
        this.emitFile({ type: 'asset', fileName: `${folder}/${name}`, source: readFileSync(font) })
    },
  }
}
