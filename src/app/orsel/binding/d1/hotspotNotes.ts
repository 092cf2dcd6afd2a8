import type { NotesByLanguage } from '../LocalizedNotes';

/** How to keep the phone connected to a lock's hotspot. Every second piece of a line is highlighted. */
export const hotspotNotes: NotesByLanguage = {
  zhCN: {
    heading: '注意事项:',
    lines: [
      [
        '1. 连接时若手机提示热点无法上网并询问是否切换，请选择',
        '“不切换”',
        '或',
        '“继续使用”',
        '；',
      ],
      ['2. 若连接后Wi-Fi自动断开或长时间停留页面，请关闭手机4G网络重试；'],
      ['3. ', '华为手机', '连接时，请关闭手机【WLAN设置】中的【WLAN+】。'],
    ],
  },
  zhHK: {
    heading: '注意事項:',
    lines: [
      [
        '1. 連接時若手機提示熱點無法上網並詢問是否切換，請選擇',
        '“不切換”',
        '或',
        '“繼續使用”',
        '；',
      ],
      ['2. 若連接後Wi-Fi自動斷開或長時間停留頁面，請關閉手機4G網絡重試；'],
      ['3. ', '華為手機', '連接時，請關閉手機【WLAN設定】中的【WLAN+】。'],
    ],
  },
  en: {
    heading: 'Notes:',
    lines: [
      [
        '1. If your phone prompts "This hotspot cannot access the internet. Switch anyway?" during connection, select ',
        '"Don’t Switch"',
        ' or ',
        '"Continue Using"',
        ';',
      ],
      [
        '2. If Wi-Fi disconnects automatically or you stay on this page for too long after connecting, turn off your phone’s 4G network and try again;',
      ],
      ['3. For ', 'Huawei phones', ', disable 【WLAN+】 in 【WLAN Settings】 during connection.'],
    ],
  },
};
