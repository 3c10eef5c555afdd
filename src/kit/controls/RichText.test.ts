import { createApp } from 'vue'
import { expect, test } from 'vitest'
import RichText from './RichText.vue'

test.each([
  [false, '压力 < 0.6<br><b style="position:fixed" onclick="run()">注意</b>', '压力 &lt; 0.6<br><b>注意</b>'],
  [false, '说明<script>run()</script>', '说明'],
  [false, '说明<img src="a.png">', '说明'],
  [true, '见<a href="javascript:run()">说明</a>', '见说明'],
  [true, '<img src="a.png" width="100%" onerror="run()"><form>表</form>', '<img src="a.png" width="100%">表'],
])('markup that could act or cover the page is dropped (article: %s): %s', (article, text, kept) => {
  const host = document.createElement('div')
  createApp(RichText, { text, article }).mount(host)
  expect(host.querySelector('.rich-text')!.innerHTML).toBe(kept)
})
