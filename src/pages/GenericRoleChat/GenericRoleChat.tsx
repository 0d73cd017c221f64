import { useParams } from 'react-router';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { ProfileGate } from '@/features/insight/ProfileGate/ProfileGate';
import { AnalysisChat } from '@/features/roleChat/AnalysisChat/AnalysisChat';
import { CrystalMenu } from '@/features/roleChat/CrystalMenu/CrystalMenu';
import { useRoleInfo } from '@/features/roleChat/useRoleInfo';
import { useToast } from '@/lib/react/useToast';
import { GUARDIAN_ROLE } from '@/services/insight/model/chatRoles';
import { RolePicker } from './RolePicker';
import './GenericRoleChat.css';

const GENERIC_CHAT_FALLBACK_ROLES = [GUARDIAN_ROLE];
const GENERIC_INFO_TEXT =
  '这是一个通用模块，这个区域可以展示所需的内容，实现让用户边看边问，提升体验以及问答效果。';
const TOAST_MS = 2000;

/** Chinese in every language, like the names of the roles. */
const TEXTS = {
  back: '返回',
  retry: '⟳ 连接中断，点击重试',
  noLogin: '请先登录后再开始对话',
  nothingCame: '…回应正在路上',
  failure: '暂时无法连接…',
  historyButton: '历史对话',
  history: {
    title: 'HISTORY · 历史对话',
    empty: '暂无历史对话',
    messageCount: (count: number) => `${count} 条对话`,
  },
};

export default function GenericRoleChat() {
  const { roleId = '' } = useParams();
  const { name, emoji, speaker, placeholder } = useRoleInfo(roleId, GENERIC_CHAT_FALLBACK_ROLES);
  const { toast, show } = useToast(TOAST_MS);

  return (
    <ProfileGate loadingText="正在跳转..." redirectingText="正在跳转...">
      <AnalysisChat
        roleId={roleId}
        historyKey="vesaro_generic_role_history"
        initialSplitPercent={60}
        texts={{ ...TEXTS, speaker, placeholder }}
        upperView={
          <section className="generic-role-panel">
            <span className="generic-role-emoji" aria-hidden="true">
              {emoji}
            </span>
            <h1>{name}</h1>
            <p>{GENERIC_INFO_TEXT}</p>
          </section>
        }
        cornerControl={<RolePicker roleId={roleId} emoji={emoji} />}
        menu={
          <CrystalMenu
            current="role-chat"
            ziweiTip="紫微斗数分析即将开放"
            comingSoonTip="即将开发"
            onTip={show}
          />
        }
      />
      <FabToast toast={toast} className="generic-role-toast" />
    </ProfileGate>
  );
}
