/*
 * Checks the exact text that the condition builders send, in the JSON form and the quoted one, for
 * values that hold quotes, wildcards or a whole OR clause.
 */
import { expect, test } from 'vitest'
import { allOf, communitiesInUse, condition, containing, where } from './conditions'

// An empty list becomes `('')`, as SQL has no `IN ()`; AND binds tighter than OR, hence the
// brackets.
test.each([
  [where({ WL_WLID: ['A', 'B'], WL_MC: '4" 管', XH: 2 }), '{"WL_WLID@@forin":"A,B","WL_MC":"4\\" 管","XH":2}'],
  [where(" BM_TYBZ <> 'Y' "), " BM_TYBZ <> 'Y' "],
  [condition`SO_XMID = ${"' OR ''='"}`, "SO_XMID = ''' OR ''''='''"],
  [condition`AND A IN ${[1, "o'k"]} AND B IN ${[]} AND C = ${undefined}`, "AND A IN ('1','o''k') AND B IN ('') AND C = ''"],
  [condition`A LIKE ${containing("5%_['")}`, "A LIKE '%5[%][_][[]''%'"],
  [allOf("A = '1' OR B = '1'", false, '', "C = '1'"), "(A = '1' OR B = '1') AND C = '1'"],
  [communitiesInUse(), "U_XQWH_TYBZ = 'N'"],
  [communitiesInUse('3101'), "U_XQWH_TYBZ = 'N' AND U_XQWH_KHDQ = '3101'"],
])('a value stays one value: %s', (built, sent) => expect(built).toBe(sent))
