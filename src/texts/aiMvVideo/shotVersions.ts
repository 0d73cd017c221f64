import type { TextGroup } from '../dictionary';

export const shotVersions = {
  video_version_number: { 'zh-CN': '版本 {{number}}', 'zh-TW': '版本 {{number}}', en: 'Version {{number}}' },
  video_versions_for_storyboard: {
    'zh-CN': '分镜头{{sequence}}的视频版本',
    'zh-TW': '分鏡頭{{sequence}}的影片版本',
    en: 'Video versions for shot {{sequence}}',
  },
  previous_video_version: {
    'zh-CN': '上一个视频版本',
    'zh-TW': '上一個影片版本',
    en: 'Previous video version',
  },
  next_video_version: { 'zh-CN': '下一个视频版本', 'zh-TW': '下一個影片版本', en: 'Next video version' },
  previous_storyboard_version: {
    'zh-CN': '上一个分镜头版本',
    'zh-TW': '上一個分鏡頭版本',
    en: 'Previous storyboard version',
  },
  next_storyboard_version: {
    'zh-CN': '下一个分镜头版本',
    'zh-TW': '下一個分鏡頭版本',
    en: 'Next storyboard version',
  },
  video_version_details: { 'zh-CN': '版本文字详情', 'zh-TW': '版本文字詳情', en: 'Version text details' },
  select_video_version: { 'zh-CN': '选定版本', 'zh-TW': '選定版本', en: 'Select Version' },
  selected_video_version: { 'zh-CN': '已选定版本', 'zh-TW': '已選定版本', en: 'Selected Version' },
  unselected_video_version: { 'zh-CN': '未选择版本', 'zh-TW': '未選擇版本', en: 'Unselected Version' },
  video_version_select_failed: {
    'zh-CN': '选定视频版本失败，请重试',
    'zh-TW': '選定影片版本失敗，請重試',
    en: 'Could not select this video version. Please try again.',
  },
  video_version_submit_failed: {
    'zh-CN': '新视频版本提交失败，请重试',
    'zh-TW': '新影片版本提交失敗，請重試',
    en: 'Could not submit the new video version. Please try again.',
  },
  modify_storyboard_regenerate_video: { 'zh-CN': '修改分镜', 'zh-TW': '修改分鏡', en: 'Edit Shot' },
  create_storyboard_version: { 'zh-CN': '创建新分镜', 'zh-TW': '建立新分鏡', en: 'Create New Shot' },
  save_modifications: { 'zh-CN': '保存修改', 'zh-TW': '儲存修改', en: 'Save Changes' },
  regenerate_video: { 'zh-CN': '重新生成视频', 'zh-TW': '重新生成影片', en: 'Regenerate Video' },
  storyboard_version_draft_saved: {
    'zh-CN': '修改草稿已保存',
    'zh-TW': '修改草稿已儲存',
    en: 'Changes saved as a draft',
  },
  storyboard_version_draft_save_failed: {
    'zh-CN': '修改草稿保存失败，请重试',
    'zh-TW': '修改草稿儲存失敗，請重試',
    en: 'Could not save the draft. Please try again.',
  },
  discard_version_draft_title: {
    'zh-CN': '放弃版本 {{number}} 的修改草稿？',
    'zh-TW': '放棄版本 {{number}} 的修改草稿？',
    en: 'Discard the Draft of Version {{number}}?',
  },
  discard_version_draft_message: {
    'zh-CN': '每个分镜头只能保留一份修改草稿。继续保存会删除版本 {{number}} 的草稿。',
    'zh-TW': '每個分鏡頭只能保留一份修改草稿。繼續儲存會刪除版本 {{number}} 的草稿。',
    en: 'A shot keeps one draft at a time. Saving these changes deletes the draft of Version {{number}}.',
  },
  storyboard_video_version_confirm_title: {
    'zh-CN': '创建新分镜视频版本',
    'zh-TW': '建立新分鏡影片版本',
    en: 'Create New Shot Video Version',
  },
  storyboard_video_version_confirm_message: {
    'zh-CN':
      '将使用当前修改创建独立版本 {{number}}，并只重新生成视频。原分镜图不会重新生成，当前选定版本也不会自动替换。',
    'zh-TW':
      '將使用目前修改建立獨立版本 {{number}}，並只重新生成影片。原分鏡圖不會重新生成，目前選定版本也不會自動替換。',
    en: 'This creates independent Version {{number}} from the current changes and regenerates only the video. Storyboard images and the selected version remain unchanged.',
  },
  storyboard_video_replace_confirm_title: {
    'zh-CN': '重新生成当前分镜版本',
    'zh-TW': '重新生成目前分鏡版本',
    en: 'Regenerate Current Shot Version',
  },
  storyboard_video_replace_confirm_message: {
    'zh-CN': '将使用已保存的修改重新生成版本 {{number}} 的视频，并保留当前版本号。原分镜图不会重新生成。',
    'zh-TW': '將使用已儲存的修改重新生成版本 {{number}} 的影片，並保留目前版本號。原分鏡圖不會重新生成。',
    en: 'This regenerates the video for Version {{number}} from the saved changes while keeping the same version number. Storyboard images remain unchanged.',
  },
  delete_storyboard_version: { 'zh-CN': '删除分镜版本', 'zh-TW': '刪除分鏡版本', en: 'Delete Shot Version' },
  delete_storyboard_version_title: {
    'zh-CN': '删除分镜版本',
    'zh-TW': '刪除分鏡版本',
    en: 'Delete Shot Version',
  },
  delete_storyboard_version_message: {
    'zh-CN': '确定删除分镜头 {{sequence}} 的版本 {{number}}？该版本的卡片信息和已生成视频将同时删除。',
    'zh-TW': '確定刪除分鏡頭 {{sequence}} 的版本 {{number}}？該版本的卡片資訊和已生成影片將同時刪除。',
    en: 'Delete Version {{number}} of Shot {{sequence}}? Its card data and generated video will also be deleted.',
  },
  storyboard_version_delete_running_blocked: {
    'zh-CN': '正在生成的版本不可删除',
    'zh-TW': '正在生成的版本不可刪除',
    en: 'A generating version cannot be deleted',
  },
  storyboard_version_delete_failed: {
    'zh-CN': '分镜版本删除失败，请稍后重试',
    'zh-TW': '分鏡版本刪除失敗，請稍後重試',
    en: 'Could not delete the shot version. Try again later.',
  },
  storyboard_version_updated_title: {
    'zh-CN': '分镜版本已更新',
    'zh-TW': '分鏡版本已更新',
    en: 'Shot Version Updated',
  },
  storyboard_version_updated_message: {
    'zh-CN': '分镜头{{sequence}}已更新版本请重新编排',
    'zh-TW': '分鏡頭{{sequence}}已更新版本請重新編排',
    en: 'Shot {{sequence}} now uses a new version. Please rearrange this clip.',
  },
} satisfies TextGroup;
