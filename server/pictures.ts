/** Photos for the demo world, painted when one is first asked for. They are bitmaps, because phones resize and send them again. */
import { crc32, deflateSync } from 'node:zlib'

/**
 * Shapes are placed on a canvas of this size, and `paint` makes one pixel of each of its points.
 */
const [width, height] = [640, 480]

/** A rectangle with round corners, which at its roundest is a disc. Later ones cover earlier ones. */
type Shape = [x: number, y: number, width: number, height: number, colour: number, radius?: number]
/**
 * A callback may give several shapes or none for an index; their order is kept, so a later index
 * covers an earlier one.
 */
const times = (count: number, shapes: (index: number) => Shape[]) => Array.from({ length: count }, (_, index) => shapes(index)).flat()
const disc = (x: number, y: number, radius: number, colour: number): Shape => [
  x - radius,
  y - radius,
  radius * 2,
  radius * 2,
  colour,
  radius,
]
/**
 * Backdrops reach 99 beyond the left and top edges and about as far past the others, because a
 * tilted camera looks up to about 19 points outside the canvas. The wall must come first: `paint`
 * takes shape 0 for whatever nothing else covers.
 */
const room = (wall: number, floor: number, at: number): Shape[] => [
  [-99, -99, 840, 680, wall],
  [-99, at, 840, 680, floor],
]

/** Goods of the catalogue stand alone on a plain ground. */
const ground = 0xf4f5f7
const product = (...shapes: Shape[]): Shape[] => [[-99, -99, 840, 680, ground], ...shapes]
/**
 * Each turn is a dark disc under a lighter one that is 4 smaller, which leaves a thin dark line.
 * The last light disc, of radius 81, has the colour of the ground and so looks like a hole.
 */
const coil = (light: number, dark: number) =>
  product(...times(6, (turn) => [disc(320, 240, 165 - turn * 16, dark), disc(320, 240, 161 - turn * 16, turn < 5 ? light : ground)]))
/**
 * Tubes lie 66 apart, so a `thick` of 54 leaves gaps of 12. Above 50 they also cast shadows in
 * `paint`; those of 36 don't.
 */
const tubes = (colour: number, stripe: number, thick: number) =>
  product(
    ...times(4, (tube) => [
      [150 + tube * 8, 115 + tube * 66, 320, thick, colour, 12],
      [162 + tube * 8, 124 + tube * 66, 296, 5, stripe, 2],
    ]),
  )

/**
 * Functions, so that a scene's shapes are made only when it is painted. Within a list the order
 * matters: what lies in front comes later.
 */
const scenes = {
  coil: () => coil(0xd9503c, 0x9c2f20),
  copperCoil: () => coil(0xd08a55, 0x8f5329),
  pipes: () => tubes(0x3f9b6d, 0xd9efe3, 36),
  sleeves: () => tubes(0x33363b, 0x5b6068, 54),
  boards: () => product(...times(5, (board) => [[160 + (board % 2) * 14, 125 + board * 48, 306, 42, board % 2 ? 0x7db7de : 0x93c6e8, 4]])),
  // The bar comes last, to cover the middle of the four pipes that cross it.
  manifold: () =>
    product(
      ...times(4, (way) => [
        [203 + way * 68, 170, 28, 160, 0xb58a2e, 4],
        [194 + way * 68, 140, 46, 44, way % 2 ? 0x2a6cb0 : 0xc8402e, 8],
        [197 + way * 68, 305, 40, 30, 0xc9ccd0, 4],
      ]),
      [150, 212, 340, 56, 0xd6ad4a, 14],
    ),
  valve: () =>
    product(
      [305, 160, 30, 90, 0xa9adb1],
      [290, 140, 190, 30, 0xc8402e, 14],
      [180, 245, 280, 80, 0xc79c3a, 6],
      ...times(2, (nut) => [[160 + nut * 264, 232, 56, 106, 0xb58a2e, 8]]),
      disc(320, 282, 66, 0xd6ad4a),
    ),
  // Each digit is a light block with a smaller one in the display's colour on it, which makes a 0.
  thermostat: () =>
    product(
      [185, 105, 270, 270, 0xdfe3e8, 30],
      [215, 135, 210, 150, 0x25313d, 12],
      ...times(2, (digit) => [[268 + digit * 58, 172, 44, 76, 0x79c4d8, 8] as Shape, [279 + digit * 58, 183, 22, 54, 0x25313d, 3]]),
      ...times(4, (key) => [disc(242 + key * 52, 328, 13, 0x9aa4b0)]),
    ),
  // The feet come before the case, which ends at 385 and hides their upper 10 points.
  outdoorUnit: (): Shape[] => [
    ...room(0xb9ada0, 0x7d7b78, 390),
    ...times(8, (row) => [[-99, row * 52 - 20, 840, 3, 0x9c9186]]),
    ...times(2, (foot) => [[165 + foot * 260, 375, 50, 38, 0x3d4043]]),
    [500, 290, 240, 16, 0x2c2c2e, 8],
    [500, 318, 240, 10, 0xb87345, 5],
    [120, 125, 400, 260, 0xe9e7df, 12],
    ...times(7, (ring) => [disc(260, 255, 110 - ring * 14, 0xc9c8c2), disc(260, 255, 106 - ring * 14, 0x34383c)]),
    disc(260, 255, 22, 0xdcdad2),
    [405, 125, 3, 260, 0xbdbbb3],
    [428, 155, 68, 20, 0x2a6cb0, 3],
  ],
  indoorUnit: (): Shape[] => [
    ...room(0xf1efe9, 0xd8cfc0, 230),
    [90, 90, 460, 100, 0xfafafa, 5],
    [102, 102, 436, 76, 0x30343a],
    ...times(6, (slat) => [[102, 108 + slat * 12, 436, 6, 0xe4e4e2]]),
    [70, 290, 270, 290, 0x55585c],
    ...times(2, (pane) => [[80 + pane * 130, 300, 120, 280, 0xb7d3e6]]),
    [470, 350, 56, 56, 0xfafafa, 6],
    [480, 360, 36, 24, 0x5f8f96, 2],
  ],
  // Each loop is a red rectangle with one in the floor's colour 9 further in, which leaves a pipe
  // of even width because the inner radius is 9 less too. The radius may not exceed half the
  // shorter side: the last loop just meets this, with 40 for a height of 80.
  floorPipes: (): Shape[] => [
    ...room(0xa8a49c, 0xc4c8cc, 40),
    ...times(13, (line) => [[line * 60 - 40, 40, 2, 540, 0xa9aeb4]]),
    ...times(6, (loop) => [
      [20 + loop * 32, 66 + loop * 32, 600 - loop * 64, 400 - loop * 64, 0xc8402e, 70 - loop * 6],
      [29 + loop * 32, 75 + loop * 32, 582 - loop * 64, 382 - loop * 64, 0xc4c8cc, 61 - loop * 6],
    ]),
  ],
  boiler: (): Shape[] => [
    ...room(0xd9dcd8, 0x6b625a, 450),
    ...times(8, (joint) => [[joint * 90, -99, 2, 549, 0xb9bcb8] as Shape, [-99, joint * 90 - 270, 840, 2, 0xb9bcb8]]),
    [295, -99, 50, 170, 0xa9adb1],
    ...times(5, (pipe) => [
      [240 + pipe * 37, 330, 12, 120, pipe === 2 ? 0xd8b23a : 0xb87345],
      [233 + pipe * 37, 380, 26, 14, pipe < 2 ? 0xc8402e : 0x2a6cb0, 4],
    ]),
    [210, 50, 220, 295, 0xf8f8f6, 14],
    [225, 275, 190, 54, 0x3a3e44, 8],
    [290, 288, 60, 28, 0x79c4d8, 3],
    ...times(2, (knob) => [disc(255 + knob * 130, 302, 13, 0xc9ccd0)]),
  ],
  // The walls are one dark rectangle that shows between the rooms laid on it: the first ends at
  // 268 and the next starts at 276. Doors and windows are then painted over the walls.
  floorPlan: (): Shape[] => [
    [-99, -99, 840, 680, 0xf7f4ec],
    [70, 60, 500, 360, 0x33465c],
    [78, 68, 190, 160, 0xfbf9f3],
    [276, 68, 130, 160, 0xfbf9f3],
    [414, 68, 148, 160, 0xe6eef2],
    [78, 236, 328, 176, 0xfbf9f3],
    [414, 236, 148, 176, 0xf1e9da],
    ...times(3, (door) => [[215 + door * 118, 227, 40, 10, 0xfbf9f3]]),
    [405, 300, 10, 48, 0xfbf9f3],
    ...times(3, (pane) => [[125 + pane * 168, 60, 80, 8, 0x79c4d8]]),
    [150, 412, 180, 8, 0x79c4d8],
    ...times(2, (bed) => [[100 + bed * 196, 110, 84 - bed * 24, 48, 0xc9ccd0, 4]]),
    [110, 350, 130, 36, 0xc9ccd0, 8],
    disc(330, 310, 24, 0xc9ccd0),
  ],
  cartons: (): Shape[] => [
    ...room(0xcfcdc6, 0x8a8884, 380),
    ...times(5, (box) => {
      // Three boxes stand below and two on top, whose lower edge at 262 nearly meets the upper
      // edge of the others at 265.
      const [x, y] = box < 3 ? [60 + box * 176, 265] : [140 + (box - 3) * 180, 112]
      return [
        [x, y, 170, 150, box % 2 ? 0xb98e58 : 0xc79d68, 3],
        [x + 72, y, 26, 56, 0xdcc08e],
        [x + 16, y + 88, 66, 44, 0xf4f2ec],
        ...times(7, (bar) => [[x + 22 + bar * 8, y + 98, 2 + (bar % 3) * 2, 24, 0x2c2c2e]]),
      ]
    }),
  ],
  // The remainder varies the length of the text lines without chance: 90, 137, 184, 121 and so on.
  // The stamp's ring is a disc with a paper-coloured one on it.
  receipt: (): Shape[] => [
    ...room(0x7a5a3e, 0x725338, 250),
    [110, 40, 420, 400, 0xf6f3ea, 3],
    [240, 70, 160, 16, 0x45484c],
    ...times(6, (line) => [
      [140, 130 + line * 38, 360, 2, 0x9a9a96],
      [148, 144 + line * 38, 90 + ((line * 47) % 110), 9, 0x6d7075],
      [440, 144 + line * 38, 52, 9, 0x6d7075],
    ]),
    disc(440, 380, 44, 0xcf4a44),
    disc(440, 380, 39, 0xf6f3ea),
    disc(440, 380, 11, 0xcf4a44),
  ],
  /** Only looks like a code: nobody can pay into the demo. */
  paymentCode: () =>
    product(
      [150, 50, 340, 380, 0x2f9e62, 18],
      [180, 90, 280, 280, 0xffffff, 8],
      ...times(400, (cell) => (cell ** 3 % 401 < 200 ? [[200 + (cell % 20) * 12, 110 + Math.floor(cell / 20) * 12, 12, 12, 0]] : [])),
      ...times(3, (corner) =>
        times(4, (ring) => {
          // Corners 0, 1 and 2 are top left, top right and bottom left. The squares shrink from 96
          // to 24, white and black in turn; the white outermost one clears the cells beneath it.
          const [x, y, side] = [188 + (corner % 2) * 168, 98 + (corner >> 1) * 168, 96 - ring * 24]
          return [[x + ring * 12, y + ring * 12, side, side, ring % 2 ? 0 : 0xffffff]]
        }),
      ),
    ),
}
export type Scene = keyof typeof scenes

/** How far a point lies outside a shape; below 0 within it. */
function distance([left, top, wide, high, , radius = 0]: Shape, x: number, y: number) {
  // Measured from the middle of the shape, less the straight part of its side. For a box 100 wide
  // and 60 high with radius 10, the point (103, 30) gives dx 13 and dy -20, so it lies 3 outside.
  const dx = Math.abs(x - left - wide / 2) - wide / 2 + radius
  const dy = Math.abs(y - top - high / 2) - high / 2 + radius
  // Only beyond both straight parts does the round corner count: the same box's corner point (100,
  // 60) is about 4.1 outside.
  return (dx > 0 && dy > 0 ? Math.sqrt(dx * dx + dy * dy) : Math.max(dx, dy)) - radius
}

/** Rows of pixels as PNG wants them. Each variant holds the camera a little differently. */
function paint(shapes: Shape[], variant: number) {
  // Each row starts with PNG's filter byte. It is never written below, so the zeros of `alloc`
  // matter: 0 means unfiltered.
  const pixels = Buffer.alloc((width * 3 + 1) * height)
  // Variant 5, for example, has tilt -0.06, zoom 0.84 and its lamp at 250. The different cycles of
  // 5, 3 and 4 keep the variants apart.
  const [tilt, zoom, lamp] = [((variant % 5) - 2) * 0.03, 1 - (variant % 3) * 0.08, 120 + (variant % 4) * 130]
  for (let row = 0; row < height; row++)
    for (let column = 0; column < width; column++) {
      // Goes back from the pixel to the point of the scene that it shows, so no pixel stays empty.
      // A zoom below 1 spans less of the scene and thus enlarges it.
      const x = width / 2 + (column - width / 2 + (row - height / 2) * tilt) * zoom
      const y = height / 2 + (row - height / 2 - (column - width / 2) * tilt) * zoom
      // Light fades with the squared distance from the lamp. It is measured in pixels of the
      // picture, so it doesn't tilt with the scene.
      let light = 1.04 - ((column - lamp) ** 2 + (row - 100) ** 2) / 1.3e6
      let index = shapes.length - 1
      // Goes from the front shape to the back and stops at the first that holds the point. Those
      // passed on the way can only shade it.
      for (; index > 0 && distance(shapes[index], x, y) > 0; index--) {
        const [, , wide, high] = shapes[index]
        // The shadow falls 4 to the right and 6 down, with a soft edge. One point right of a tall
        // box the shifted distance is -3, which takes about 16% of the light; from 8.4 on there is
        // none.
        if (Math.min(wide, high) > 50) light *= 1 - 0.2 * Math.min(1, Math.max(0, 0.6 - distance(shapes[index], x - 4, y - 6) / 14))
      }
      const at = row * (width * 3 + 1) + 1 + column * 3
      // Light can exceed 1, and a byte would wrap: 255 * 1.04 would be stored as 9, a dark spot in
      // white.
      for (let part = 0; part < 3; part++) pixels[at + part] = Math.min(255, ((shapes[index][4] >> (16 - part * 8)) & 255) * light)
    }
  return pixels
}

function png(pixels: Buffer) {
  // Four bytes, highest first: 640 becomes 00000280. The value may not be negative.
  const word = (value: number) => Buffer.from(value.toString(16).padStart(8, '0'), 'hex')
  const chunk = (name: string, ...data: Buffer[]) => {
    const body = Buffer.concat([Buffer.from(name), ...data])
    // The length counts only the data, hence less the 4 bytes of the name, while the checksum
    // covers both.
    return Buffer.concat([word(body.length - 4), body, word(crc32(body))])
  }
  // After the size come 8 bits per channel and colour type 2, plain RGB, which has to match the
  // three bytes that `paint` writes for a pixel.
  const header = chunk('IHDR', word(width), word(height), Buffer.from([8, 2, 0, 0, 0]))
  return Buffer.concat([Buffer.from('89504e470d0a1a0a', 'hex'), header, chunk('IDAT', deflateSync(pixels)), chunk('IEND')])
}

/**
 * Limits the work and memory for a scene however many photos show it: variant 8 is the same
 * picture as variant 1.
 */
const variants = 7
/**
 * Shared by the whole process under keys such as "boiler3". Callers get the same buffer, so none
 * may change it in place.
 */
const painted: Record<string, Buffer> = {}

/** A file for `app.files`. Copying its members would paint it at once. */
export const demoPicture = (scene: Scene, variant = 0) => ({
  type: 'image/png',
  get bytes() {
    // The first read paints all 307,200 pixels before it returns; later ones take the finished
    // buffer.
    return (painted[scene + (variant % variants)] ??= png(paint(scenes[scene](), variant % variants)))
  },
})
