import type { Component } from 'vue'
import type { PageTable } from '@/kit'
import { createApp, h } from 'vue'
import * as kit from '@/kit'
import { setTileSource } from '@/kit/map/source'
import '@/styles/tokens.css'
import '@/styles/base.css'

// A small app that has nothing but the kit: its journeys show what every page may rely on.

const views = import.meta.glob<{ default: Component }>('./pages/*.vue')

const table: PageTable = {
  pages: [
    { path: 'home', title: '首页' },
    { path: 'me', title: '我的' },
    { path: 'list', title: '列表', bar: true, refresh: true },
    { path: 'edit', title: '编辑', bar: true },
    { path: 'sheets', title: '弹层', bar: true },
    { path: 'rows', title: '行', bar: true },
    { path: 'lists', title: '并列', bar: true },
    { path: 'fields', title: '表单', bar: true },
    { path: 'sort', title: '排序', bar: true },
    { path: 'touch', title: '手势', bar: true },
    { path: 'map', title: '地图', bar: true, fixed: true },
    { path: 'lost', title: '不存在' },
  ],
  tabs: ['home', 'me'].map(path => ({ path, text: path, icon: 'data:,', selectedIcon: 'data:,' })),
  home: 'home',
  notFound: 'lost',
  load: async path => (await views[`./pages/${path}.vue`]!()).default,
  mayLeave: () => kit.confirm('退出？'),
}

declare global {
  interface Window { kit: typeof kit }
}
window.kit = kit

const tiles = new URLSearchParams(location.search).get('tiles')
if (tiles)
  setTileSource({ url: tiles, datum: 'WGS-84', attribution: '© 图商' })

kit.welcomeHands()
void kit.startPages(table)
createApp({ render: () => h('div', { style: 'position: relative; width: var(--frame-width); height: 100dvh' }, h(kit.PageHost)) }).mount('#app')
