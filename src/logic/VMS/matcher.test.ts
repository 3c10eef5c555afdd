/*
 * Runs whole scanning sessions against a `Matcher` and compares refusals, counts and serial rows.
 * `scanning` builds the lines from a short text and loads them; the matcher then changes those
 * same line objects, so counts are read from them directly. Later tests load a second document
 * into the same matcher, or clear and reconfigure a line between scans.
 */
import { expect, test } from 'vitest'
import { Matcher, refusals, type ScanLine } from './matcher'

const { complete, elsewhere, foreign, limit, repeated } = refusals

/** Lines as "prefixes:due", with ":Y" for the repeat option. */
function scanning(variant: Matcher['variant'], document: string, warehouses = '') {
  const lines = document.split(' ').map((line, place): ScanLine => {
    const [SNID, DSHSL, SAME = 'N'] = line.split(':')
    return { XH: String(place + 1), WLID: `M${place + 1}`, SNID, DSHSL, SL: '0', NOSCAN: 'N', SAME }
  })
  const matcher = new Matcher(variant)
  matcher.load(lines, warehouses)
  return {
    matcher,
    lines,
    // Accepted barcodes leave no trace here; only refusals are listed, in scan order.
    scan: (codes: string) => codes.split(' ').flatMap((code) => matcher.InsertSCANSN(code).refusal ?? []),
    counts: () => lines.map(({ SL }) => SL).join(' '),
    serials: () => matcher.sWLSNJSON.map(({ WLID, WLSN }) => `${WLID}:${WLSN}`).join(' '),
  }
}

// Serials appear in the order in which units are completed. In the `AB,X:1 A:1` row, AB1 waits for
// X1 while A9 completes the second line, so M2 comes first.
test.each([
  ['receiving', 'AB:3', 'AB123 9AB12 A1B2', [foreign], '2', 'M1:AB123 M1:9AB12'],
  ['receiving', 'X:2 X:1', 'X1 X2 X3 X4', [complete], '2 1', 'M1:X1 M1:X2 M2:X3'],
  ['receiving', 'A,B:2', 'A1 A2 A3 B1', [limit('A')], '1', 'M1:A1 M1:B1'],
  ['receiving', 'A,B:2.000', 'A1 A2 B1 B2 A3', [complete], '2', 'M1:A1 M1:B1 M1:A2 M1:B2'],
  ['receiving', 'A,B:2', 'A1 A1 B1 B1', [repeated, repeated], '1', 'M1:A1 M1:B1'],
  ['receiving', 'A:3:Y', 'A1 A1 A1', [], '3', 'M1:A1'],
  ['receiving', 'A:1 A:1:Y', 'A1 A1', [], '1 1', 'M1:A1'],
  ['receiving', ':1 A,,B:1', 'C1 A1 B1', [foreign], '0 1', 'M2:A1 M2:B1'],
  ['receiving', 'A:0 A:1', 'A1', [], '0 1', 'M2:A1'],
  ['receiving', 'AB,X:1 A:1', 'AB1 A9 X1', [], '1 1', 'M2:A9 M1:AB1 M1:X1'],
  ['issue', 'A:2:Y', 'A1 A1 A1', [complete], '2', ''],
  ['issue', 'A:2', 'A1\n A1', [repeated], '1', 'M1:A1'],
] as const)('%s of %s with %j', (variant, document, codes, refused, counts, serials) => {
  // Array elements are evaluated from left to right, so the scans are done before counts and
  // serials are read.
  const scans = scanning(variant, document)
  expect([scans.scan(codes), scans.counts(), scans.serials()]).toEqual([refused, counts, serials])
})

// B1 fits the second line's prefix and is still refused, because the warehouse test precedes the
// matching of prefixes.
test('barcodes of other warehouses are refused first, unless the test is off', () => {
  const { matcher, scan } = scanning('issue', 'A:2 B:1', 'A1,A2;B1')
  expect(scan('B1 A1 C9')).toEqual([elsewhere, foreign])
  matcher.OQ00000664 = 'N'
  expect(scan('B1')).toEqual([])
})

test("another document has none of the first one's serials, and still refuses them", () => {
  const { matcher, scan, serials } = scanning('receiving', 'A:2')
  scan('A1')
  matcher.load(scanning('receiving', 'A:2').lines)
  expect([scan('A1 A2'), serials()]).toEqual([[repeated], 'M1:A2'])
})

// A2 was still waiting for a B when the next document was loaded, so it is free again; B1 belonged
// to a counted unit and stays refused.
test('a unit that was half scanned when a part was booked can be scanned with the rest', () => {
  const { matcher, scan, serials } = scanning('receiving', 'A,B:2')
  scan('A1 B1 A2')
  matcher.load(scanning('receiving', 'A,B:1').lines)
  expect([scan('B1 A2 B2'), serials()]).toEqual([[repeated], 'M1:A2 M1:B2'])
})

// The three cases clear a line with half a unit waiting, with one unit counted and another half
// scanned, and when complete, where its prefixes must be opened again.
test.each(['A1', 'A1 B1 A2', 'A1 B1 A2 B2'])('a line cleared after %s begins anew, and no serial is booked twice', (before) => {
  const { matcher, lines, scan, counts, serials } = scanning('issue', 'A,B:2 C:1')
  scan(`C1 ${before}`)
  matcher.clear(lines[0])
  expect([scan('A2 B1 B2'), counts()]).toEqual([[], '1 1'])
  expect([scan('A1'), serials()]).toEqual([[], 'M2:C1 M1:A2 M1:B1 M1:A1 M1:B2'])
})

test('a line that is not to be scanned gives up its waiting barcodes; settings undo no scan that came meanwhile', () => {
  const { matcher, lines, scan, counts, serials } = scanning('receiving', 'A,B:2 A:3')
  scan('A1')
  matcher.apply(lines[0], { ...lines[0], NOSCAN: 'Y' })
  const opened = { ...lines[1] }
  expect(scan('B1 A1 A2')).toEqual([complete])
  // Two units were counted after `opened` was copied, so a due quantity of 1 is raised to 2 and
  // the line closes, which refuses A3.
  matcher.apply(lines[1], { ...opened, DSHSL: '1' })
  expect([scan('A3'), counts(), serials()]).toEqual([[complete], '2 2', 'M2:A1 M2:A2'])
})
