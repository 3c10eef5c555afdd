import { createApp } from 'vue'
import { expect, test } from 'vitest'
import { store } from '@/logic/records'
import RichText from './RichText.vue'

const shown = (text: string, article: boolean) => {
  const host = document.createElement('div')
  createApp(RichText, { text, article }).mount(host)
  return host.querySelector('.rich-text')!.innerHTML
}

test.each([
  [false, '压力 < 0.6<br><b style="position:fixed" onclick="run()">注意</b>', '压力 &lt; 0.6<br><b>注意</b>'],
  [false, '说明<script>run()</script>', '说明'],
  [false, '说明<img src="a.png">', '说明'],
  [true, '见<a href="javascript:run()">说明</a>', '见说明'],
  [true, '<img alt="图" width="100%" onerror="run()"><form>表</form>', '<img alt="图" width="100%">表'],
])('markup that could act or cover the page is dropped (article: %s): %s', (article, text, kept) => {
  expect(shown(text, article)).toBe(kept)
})

test.each(['坡度<L/100，务必复核', '间距<a处加固，另见图纸', '进水温度<T1 且回水>T2 时停机', '坡度<L/100，进水<T1且回水>T2', '室温<p'])(
  'a sign that a user has typed cuts nothing off: %s',
  (text) => expect(shown(`<b>${text}</b>`, false)).toBe(`<b>${text.replaceAll('<', '&lt;').replace('>', '&gt;')}</b>`),
)

test.each([
  ['<img src="/files/a.png">', '<img src="http://erp:7500/files/a.png">'],
  ['<img src="http://erp:7500/a.png">', '<img src="http://erp:7500/a.png">'],
  ['<img src="https://erp/a.png">', '<img src="https://erp/a.png">'],
  ['<img src="data:image/png;base64,AA==">', '<img src="data:image/png;base64,AA==">'],
  ['<img src="https://other/a.png" alt="图">', '<img alt="图">'],
  ['<img src="//other/a.png">', '<img>'],
  ['<img src="\\\\other/a.png">', '<img>'],
  ['<img src="http://erp:7500@other/a.png">', '<img>'],
  ['<img srcset="https://other/a.png 2x" style="background:url(https://other/a.png)">', '<img>'],
  ['<table background="https://other/a.png"></table>', '<table></table>'],
  ['<video poster="https://other/a.png"><source src="https://other/a.mp4"></video>', ''],
])('an article asks only the application server for pictures: %s', (text, kept) => {
  store.setItem('tavoapiip', 'erp')
  expect(shown(text, true)).toBe(kept)
})
