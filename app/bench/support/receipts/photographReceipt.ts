import type { Page } from '@playwright/test'
import type { PrintedReceipt } from './printReceipts'

/** The photo has this many pixels for each of the page, 12 million in all, as a phone's. */
export const photoScale = 4
export const photoSize = { width: 750, height: 1000 }

const tables = {
  wood: 'repeating-linear-gradient(93deg, #4a3a2c 0 38px, #3d2f24 40px 71px, #574636 73px 118px, #43352a 120px 160px)',
  concrete: 'radial-gradient(circle at 30% 20%, #8d8d8a, #73726e 60%, #656460)',
  desk: 'linear-gradient(150deg, #cdb594, #bfa582 55%, #b39873)',
}

const creases =
  'linear-gradient(96deg, transparent 47%, rgb(0 0 0 / .16) 48.6%, rgb(255 255 255 / .5) 49.4%, transparent 51%),' +
  'linear-gradient(4deg, transparent 30%, rgb(0 0 0 / .2) 31%, rgb(255 255 255 / .4) 31.6%, transparent 33%),' +
  'linear-gradient(-7deg, transparent 61%, rgb(0 0 0 / .14) 62%, rgb(255 255 255 / .5) 62.5%, transparent 64%)'

const styles = (scale: number, { circumstances, isPage }: PrintedReceipt) => {
  const { tilt, slant, ink, shadow, table, blur, isCreased } = circumstances
  const [from, depth] = shadow
  return `
  body { margin: 0; height: 100vh; overflow: hidden; perspective: 1600px; background: ${tables[table]} }
  .paper { position: absolute; left: 50%; top: 50%; transform: translate(-50%, -50%) rotateX(${slant[0]}deg) rotateY(${slant[1]}deg) rotate(${tilt}deg) scale(${scale});
    background: linear-gradient(100deg, #efeee9, #fbfaf7 30%, #e9e7e1 62%, #f5f4ef); color: rgb(30 30 36 / ${ink});
    box-shadow: 3px 5px 14px rgb(0 0 0 / .45); font: 13px/1.5 ${isPage ? '"DejaVu Sans"' : '"DejaVu Sans Mono"'};
    width: ${isPage ? 620 : 320}px; padding: ${isPage ? '60px 50px 70px' : '26px 22px 30px'} }
  h1 { font-size: 19px; text-align: center; margin: 0 0 6px } h2 { font: inherit; text-align: center; margin: 0 }
  p { display: flex; justify-content: space-between; gap: 8px; margin: 0 } .total { font-size: 18px; font-weight: 700 }
  hr { border: 0; border-top: 1.5px dashed rgb(60 60 60 / ${ink}); margin: 8px 0 }
  .shadow { position: fixed; inset: 0; background: linear-gradient(115deg, transparent ${from}%, rgb(10 8 4 / ${depth}) ${from + 9}%) }
  html { filter: blur(${blur}px) }
  .terms { margin-top: 18px; font-size: 9.5px; line-height: 1.45 } .terms p { display: block; margin-bottom: 5px }
  .paper::after { content: ''; position: absolute; inset: 0; background: ${isCreased ? creases : 'none'} }`
}

/** Lays a receipt on a table, and takes its picture from above as people do: never quite straight. */
export async function photographReceipt(page: Page, receipt: PrintedReceipt): Promise<Buffer> {
  const lay = (scale: number) =>
    page.setContent(
      `<style>${styles(scale, receipt)}</style><div class="paper">${receipt.html}</div><div class="shadow"></div>`,
    )
  await lay(1)
  const { width, height } = await page.evaluate(() => {
    const paper = document.querySelector<HTMLElement>('.paper')
    return { width: paper?.offsetWidth ?? 1, height: paper?.offsetHeight ?? 1 }
  })
  await lay(Math.min((photoSize.width * 0.8) / width, (photoSize.height * 0.84) / height))
  return page.screenshot({ type: 'jpeg', quality: 88 })
}
