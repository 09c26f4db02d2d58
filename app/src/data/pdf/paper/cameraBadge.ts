import type { Column } from 'pdfmake/interfaces'

/** The tape of a camera. Outlined it costs no ink, and its letter still says which one. */
export const cameraBadge = (
  { letter, color }: { letter: string; color: string },
  isOutlined = false,
): Column => ({
  width: 18,
  // In a column `width` would be both the picture's and the column's: hence the stack.
  stack: [
    {
      width: 14,
      margin: [0, -1, 4, 0],
      svg: `<svg xmlns="http://www.w3.org/2000/svg" width="14" height="12"><rect ${isOutlined ? 'x=".5" y=".5" width="13" height="11"' : 'width="14" height="12"'} rx="3" ry="3" fill="${isOutlined ? '#FFFFFF' : color}" ${isOutlined ? 'stroke="#0f172a"' : ''}/><text x="7" y="9" text-anchor="middle" font-family="Ubuntu" font-weight="bold" font-size="7.5" fill="${isOutlined ? '#0f172a' : '#FFFFFF'}">${letter}</text></svg>`,
    },
  ],
})
