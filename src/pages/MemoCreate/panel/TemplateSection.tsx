/*
 * Lists the built-in look and the saved templates as buttons, and lets the user save the current
 * look under a name or delete a template. Templates are identified by name throughout: for the
 * highlight, as the list key and for deletion. Both ways to delete, the context menu and the bin
 * button, set the same state, which opens one shared confirmation.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { BUILTIN_PARTICLE_TEMPLATE, BUILTIN_TEMPLATE_NAME } from '@/services/memo/model/looks';
import { applyParticleTemplate, deleteParticleTemplate, saveParticleTemplate } from '../editor/look';
import type { EditorStore } from '../editor/state';
import { DeleteConfirmation } from './DeleteConfirmation';
import { InlineInput } from './InlineInput';
import { PanelButton, PanelRow, PanelSection } from './PanelSection';

/**
 * Has the shape of a saved template, so that both kinds are applied by the same call.
 */
const BUILTIN = { name: BUILTIN_TEMPLATE_NAME, params: BUILTIN_PARTICLE_TEMPLATE };

export function TemplateSection({ store }: { store: EditorStore }) {
  const { t } = useTranslation('memo');
  const templates = useStore(store, (state) => state.templates);
  // The bin button is shown only if this name is among the saved templates, so it never appears
  // for the built-in look.
  const activeTemplate = useStore(store, (state) => state.activeTemplate);
  const [isNaming, setNaming] = useState(false);
  // Opens the confirmation and says which template it is about, which can be another than the
  // active one after a context menu.
  const [nameToDelete, setNameToDelete] = useState<string | null>(null);

  // Leaving the field saves as Enter does; only Escape, which gives null, drops the name.
  function finishNaming(text: string | null): void {
    setNaming(false);
    const name = text?.trim();
    // A name of spaces is empty after trimming and is ignored. The built-in name is reserved,
    // because a second template with it would be highlighted together with the built-in one.
    if (name && name !== BUILTIN.name) saveParticleTemplate(store, name);
  }

  return (
    <PanelSection label={t('panel.presets')}>
      <PanelRow>
        <PanelButton
          aria-pressed={activeTemplate === BUILTIN.name}
          onClick={() => applyParticleTemplate(store, BUILTIN)}
        >
          {t('panel.preset_a1')}
        </PanelButton>
        {templates.map((template) => (
          <PanelButton
            key={template.name}
            aria-pressed={activeTemplate === template.name}
            onClick={() => applyParticleTemplate(store, template)}
            onContextMenu={(event) => {
              // Keeps the browser's own menu from covering the confirmation.
              event.preventDefault();
              setNameToDelete(template.name);
            }}
          >
            {template.name}
          </PanelButton>
        ))}
      </PanelRow>
      <PanelRow>
        {isNaming ? (
          <InlineInput
            aria-label={t('panel.template_name_ph')}
            placeholder={t('panel.template_name_ph')}
            onDone={finishNaming}
          />
        ) : (
          <PanelButton onClick={() => setNaming(true)}>{t('panel.add_template')}</PanelButton>
        )}
        <p>{t('panel.save_current_hint')}</p>
        {templates.some(({ name }) => name === activeTemplate) && (
          <PanelButton
            title={t('panel.delete_template_title')}
            onClick={() => setNameToDelete(activeTemplate)}
          >
            🗑 {t('panel.delete')}
          </PanelButton>
        )}
      </PanelRow>
      {nameToDelete !== null && (
        <DeleteConfirmation
          title={t('panel.confirm_del_template_title')}
          message={t('panel.confirm_del_template_msg', { name: nameToDelete })}
          onDelete={() => deleteParticleTemplate(store, nameToDelete)}
          onClose={() => setNameToDelete(null)}
        />
      )}
    </PanelSection>
  );
}
