import { createApp, h } from 'vue'
import Vant, { NavBar } from 'vant'
import 'vant/lib/index.css'

/** The yardstick of the app's start: a page of the same framework and kit with nothing on it but a header. */
createApp({ render: () => h(NavBar, { title: 'Empty' }) })
  .use(Vant)
  .mount('#app')
